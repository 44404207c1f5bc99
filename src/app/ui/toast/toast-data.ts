export interface ToastData {
  severity: 'info' | 'warn' | 'error' | 'success';
  summary: string;
  detail?: string | undefined;
  /** Classes of both lines. */
  summaryClass?: string;
  icon?: string;
  iconClass?: string;
  closeIcon?: string;
  closeIconClass?: string;
  /** Stays until it is closed. */
  sticky?: boolean;
  /** The order whose refusal it tells of. A notification and the answer may both bring it: the outcome stays alone. */
  refusedOrder?: string | null | undefined;
}

export interface ToastMessage {
  payload: ToastData;
  /** Tells what became of something that the client has sent: at once, whatever else is shown or silenced. */
  isOutcome?: boolean;
}

export interface ToastConfig {
  /** Milliseconds. */
  defaultTimeoutMs?: number;
  /** Without a close button a tap anywhere closes the toast. */
  closeButton?: boolean;
}

export interface ShownToast {
  id: number;
  data: ToastData;
  isOutcome: boolean;
  leaving: boolean;
}
