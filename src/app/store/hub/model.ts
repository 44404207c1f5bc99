export type HubPermission =
  | { kind: 'auth'; value: 'user' | 'guest' }
  | { kind: 'account'; value: 'real' | 'demo' }
  | { kind: 'lk'; value: '1' | '2' }
  | { kind: 'jurisdictions' | 'countries'; value: readonly string[] }
  | { kind: 'otp' | 'vexoadvising'; value?: string };

/** An entry of the "More" screen. The recent ones are kept from one run to the next, as they were tapped. */
export interface HubItem {
  /** Names it, and selects its action. */
  itemType: string;
  iconName: string;
  textKey: string;
  /** Stands at the icon's corner while the item is marked. */
  secondaryIconName?: string;
  isMarked?: boolean;
  path?: string;
  pathParams?: Readonly<Record<string, string>>;
  /** All of them must hold. */
  permissions?: readonly HubPermission[];
}

export interface HubSection {
  headerKey: string;
  items: readonly HubItem[];
}
