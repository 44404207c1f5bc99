/** The second factor that a login asked for. */
export enum TwoFactorMethod {
  SMS = 'SMS',
  TOTP = 'TOTP',
  EQUIPMENT = 'EQUIPMENT',
  JURISDICTION = 'JURISDICTION',
}
