import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';
import type { DecodedMessage } from './decoded-message';
import { decodeFrame } from './frame-decoder';

/** Has binary frames decoded on a thread of its own, so that a large reply doesn't stall the page. */
@Injectable({ providedIn: 'root' })
export class ParsingService {
  private readonly worker = new Worker(new URL('./decoder.worker', import.meta.url), {
    type: 'module',
    name: 'binary.worker',
  });
  private isWorking = false;
  private readonly decoded = new Subject<DecodedMessage>();

  /** In the order in which the frames were posted. */
  readonly messages = this.decoded.asObservable();

  constructor() {
    // its first word is that it has started
    this.worker.onmessage = () => {
      this.isWorking = true;
      this.worker.onmessage = ({ data }: MessageEvent<DecodedMessage>) => this.decoded.next(data);
    };
  }

  postBinaryMessage(bin: ArrayBuffer): void {
    if (this.isWorking) this.worker.postMessage({ bin });
    // the first login must not wait for the thread: its frames are tiny
    else decodeFrame(new Uint8Array(bin), (message) => this.decoded.next(message));
  }
}
