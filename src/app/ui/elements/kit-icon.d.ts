/** The one element of the kit that comes without its types. */
declare module '@ionic/core/components/ion-icon.js' {
  export function defineCustomElement(): void;
}
