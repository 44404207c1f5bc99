export interface ModalListIcon {
  src?: string | undefined;
  color?: string;
  class?: string;
}

/** A row to pick. The one that was picked is handed back whole, with whatever else its caller put in. */
export interface ModalListItem<Value = unknown> {
  id?: string | number;
  value?: Value;
  class?: string;
  text?: { label: string; labelParams?: Record<string, unknown>; class?: string };
  /** Before the text in a long list. */
  icon?: ModalListIcon;
  /** Before and after the text in a simple list. */
  primaryIcon?: ModalListIcon;
  secondaryIcon?: ModalListIcon;
}
