/** The tabs of the order screens, as their query parameter `tab` names them. */
export enum OrderViewType {
  ORDER = 'order',
  DETAILS = 'details',
  NEWS = 'news',
}
