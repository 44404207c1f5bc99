import {
  ApplicationRef,
  DOCUMENT,
  EnvironmentInjector,
  Injectable,
  createComponent,
  inject,
  inputBinding,
  outputBinding,
  signal,
} from '@angular/core';
import type { ShownToast, ToastConfig, ToastData, ToastMessage } from './toast-data';
import { ToastStackComponent } from './toast-stack.component';

const MOST_AT_ONCE = 4;
/** As long as the movement that takes a toast away. */
const LEAVING_MS = 400;

/** Short notices at the bottom of the screen: four at once, the next four when all of them have gone. */
@Injectable({ providedIn: 'root' })
export class ToastService {
  readonly defaultConfig: ToastConfig = { defaultTimeoutMs: 3000, closeButton: false };

  private readonly shown = signal<readonly ShownToast[]>([]);
  private messages: ToastMessage[] = [];
  private silent = false;
  private previousSilent = false;
  private lastId = 0;

  /**
   * A signal for each request that waits for its outcome. It is aborted when the client leaves the request's screen:
   * then a notification may be all that tells him the outcome, and no screen may silence it.
   */
  readonly awaited = new Set<AbortSignal>();

  constructor() {
    const application = inject(ApplicationRef);
    const stack = createComponent(ToastStackComponent, {
      environmentInjector: inject(EnvironmentInjector),
      bindings: [
        inputBinding('toasts', this.shown),
        inputBinding('options', () => this.defaultConfig),
        outputBinding<number>('closed', (id) => this.remove(id)),
      ],
    });
    application.attachView(stack.hostView);
    inject(DOCUMENT).body.append(stack.location.nativeElement);
  }

  /** Screens that tell of their own results turn this on; what is raised meanwhile is dropped. */
  set SilentToast(silent: boolean) {
    this.previousSilent = this.silent;
    this.silent = silent;
  }

  rollbackSilentMode(): void {
    this.silent = this.previousSilent;
  }

  showMessage(message: ToastMessage): void {
    const { payload: data, isOutcome = false } = message;
    const isSilent = this.silent && ![...this.awaited].some(({ aborted }) => aborted);
    if (isSilent && !isOutcome) return;
    const isTwin = ({ refusedOrder }: ToastData) => !!refusedOrder && refusedOrder === data.refusedOrder;
    if (!isOutcome && this.shown().some((toast) => isTwin(toast.data))) return;
    this.shown.update((toasts) => toasts.filter((toast) => !isTwin(toast.data)));
    if (!isOutcome && this.notices().length >= MOST_AT_ONCE) {
      this.messages.push(message);
      return;
    }
    const toast = { id: ++this.lastId, data, isOutcome, leaving: false };
    this.shown.update((toasts) => [...toasts, toast]);
  }

  /** They were meant for a client who is gone. */
  dropOutcomes(): void {
    this.shown.update((toasts) => toasts.filter(({ isOutcome }) => !isOutcome));
  }

  /** An outcome may wait for its tap for long, and must hold up nothing. */
  private notices(): readonly ShownToast[] {
    return this.shown().filter(({ isOutcome }) => !isOutcome);
  }

  private remove(id: number): void {
    this.shown.update((toasts) =>
      toasts.map((toast) => (toast.id === id ? { ...toast, leaving: true } : toast)),
    );
    setTimeout(() => this.drop(id), LEAVING_MS);
  }

  private drop(id: number): void {
    this.shown.update((toasts) => toasts.filter((toast) => toast.id !== id));
    if (this.notices().length > 0) return;
    for (const message of this.messages.splice(0, MOST_AT_ONCE)) this.showMessage(message);
  }
}
