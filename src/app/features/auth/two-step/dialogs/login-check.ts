import type { Observable } from 'rxjs';
import { AuthResult, type AuthorizeResponse, type LkFieldError } from '@sdk/users/login';
import { injectClose } from '@ui/modal/own-modal';
import { injectRefusalText, refusalNotice } from '@ui/status/refusal-text';
import { CodeCheck, REFUSED, unexpectedNotice } from '../code-check';

/** The checks of a dialog for which a login waits. It closes when the server lets the client in or sends him back. */
export class LoginCheck extends CodeCheck {
  readonly close = injectClose<AuthorizeResponse>();
  private readonly refusalText = injectRefusalText();

  verify(check: Observable<AuthorizeResponse>, refused: (errors: readonly LkFieldError[]) => void): void {
    this.run(check, (answer) => {
      const { authResult, fieldErrors } = answer;
      const isOver = authResult === AuthResult.Authorized || authResult === AuthResult.GoToFirstStep;
      if (isOver) this.close(answer);
      else refused(fieldErrors ?? []);
      return isOver;
    });
  }

  /** Tells why a code was refused. */
  refuse([first]: readonly LkFieldError[], fallbackKey: string): void {
    this.notice.set(
      first ? refusalNotice(REFUSED, this.refusalText(first, fallbackKey)) : unexpectedNotice(),
    );
  }
}
