import { type Observable, firstValueFrom } from 'rxjs';

/** The first value, or nothing when the stream ends without one: a request was lost, or the client backed out. */
export const answerOf = <Answer>(request: Observable<Answer>): Promise<Answer | undefined> =>
  firstValueFrom(request, { defaultValue: undefined });
