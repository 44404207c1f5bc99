/** The personal area refused a call, for instance with the code "temporary_blocked". */
export class ApiError {
  constructor(
    readonly ErrorCode: string,
    readonly ErrorMsg: string,
    readonly ErrorPayload: unknown,
  ) {}
}
