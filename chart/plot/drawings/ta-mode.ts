/** How a drawing looks and what can be done with it; each of its anchors has a mode too. */
export enum TAMode {
  IDLE,
  HOVER,
  SELECTED,
  /** Held by a pointer. */
  MANIPULATING,
  /** Not all anchors are placed. */
  DRAWING,
}
