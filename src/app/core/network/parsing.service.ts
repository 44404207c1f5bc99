import { Injectable } from '@angular/core';
import { fromEvent, map, type Observable, share } from 'rxjs';
import type { DecodedMessage } from './decoded-message';

/** Has binary frames decoded on a thread of its own, so that a large reply doesn't stall the page. */
@Injectable({ providedIn: 'root' })
export class ParsingService {
  private readonly worker = new Worker(new URL('./decoder.worker', import.meta.url), {
    type: 'module',
    name: 'binary.worker',
  });

  /** In the order in which the frames were posted. */
  readonly messages: Observable<DecodedMessage> = fromEvent<MessageEvent<DecodedMessage>>(
    this.worker,
    'message',
  ).pipe(
    map(({ data }) => data),
    share(),
  );

  postBinaryMessage(bin: ArrayBuffer): void {
    this.worker.postMessage({ bin });
  }
}
