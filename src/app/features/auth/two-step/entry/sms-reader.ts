import { Injectable, inject } from '@angular/core';
import { Keyboard } from '@capacitor/keyboard';
import { failureText } from '@core/errors/command-error';
import { PHONE } from '@core/phone';
import { LOGGER, REMOTE_CONFIG } from '@core/tokens';
import { WindowRef } from '@core/window-ref';

type Asks<Answer> = (answered: (answer: Answer) => void, failed: (error: unknown) => void) => void;

/** What Android's plugin puts into the page. */
interface SmsRetriever {
  startWatching: Asks<{ Message?: string }>;
  getAppHash: Asks<string>;
}
type Page = Window & { cordova?: { plugins?: { smsRetriever?: SmsRetriever } } };

/** Milliseconds for which a browser waits for the message. */
const PATIENCE = 30_000;

/** Spares the client the typing of a code that comes by text message. A failure is logged, and he types it. */
@Injectable({ providedIn: 'root' })
export class SmsReader {
  private readonly phone = inject(PHONE);
  private readonly page: Page = inject(WindowRef).NativeWindow;
  private readonly remoteConfig = inject(REMOTE_CONFIG);
  private readonly logger = inject(LOGGER);

  /** Waits for one message. */
  nextCode(): Promise<string | undefined> {
    return this.logged(async () => {
      if (this.phone.platform === 'android') return this.retrieve();
      return this.phone.isNative ? undefined : this.askBrowser();
    });
  }

  /** iOS reads nothing out to an app: its keyboard offers the code, in a bar that is otherwise hidden. */
  offerOnKeyboard(isVisible: boolean): void {
    if (this.phone.platform === 'ios') void this.logged(() => Keyboard.setAccessoryBarVisible({ isVisible }));
  }

  /** Android hands over only messages that end with this hash: whoever writes their template needs it. */
  printAppHash(): void {
    if (this.phone.platform !== 'android') return;
    void this.logged(async () => {
      if (!(await this.remoteConfig.getBoolean('flags.2fa-verification.sms.print-hash'))) return;
      const hash = await new Promise<string>((answered, failed) =>
        this.retriever.getAppHash(answered, failed),
      );
      this.logger.info(`Android Build SMS Retriver Hash: ${hash}`);
    });
  }

  private async retrieve(): Promise<string | undefined> {
    const { Message = '' } = await new Promise<{ Message?: string }>((answered, failed) =>
      this.retriever.startWatching(answered, failed),
    );
    return /<#> (.*?) /.exec(Message)?.[1];
  }

  private async askBrowser(): Promise<string | undefined> {
    const { credentials } = this.page.navigator;
    if (!('OTPCredential' in this.page) || !credentials) return undefined;
    const waiting = new AbortController();
    const timer = setTimeout(() => waiting.abort(), PATIENCE);
    const request = { otp: { transport: ['sms'] }, signal: waiting.signal };
    const credential = await credentials.get(request).finally(() => clearTimeout(timer));
    return credential && 'code' in credential ? String(credential.code) : undefined;
  }

  private get retriever(): SmsRetriever {
    const plugin = this.page.cordova?.plugins?.smsRetriever;
    if (!plugin) throw new Error('This build has no SMS retriever');
    return plugin;
  }

  private logged<Result>(work: () => Promise<Result>): Promise<Result | undefined> {
    return work().catch((error: unknown) => void this.logger.error(failureText(error)));
  }
}
