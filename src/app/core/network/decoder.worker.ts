import type { DecodedMessage } from './decoded-message';
import { decodeFrame } from './frame-decoder';

let decoded: DecodedMessage[] = [];

/** Prices come in bursts, and each posting costs the page a task of its own. */
function post(): void {
  postMessage(decoded);
  decoded = [];
}

addEventListener('message', ({ data }: MessageEvent<{ bin: ArrayBuffer }>) => {
  // after the frames that have come with this one
  if (!decoded.length) setTimeout(post);
  decodeFrame(new Uint8Array(data.bin), (message) => decoded.push(message));
});
postMessage('started');
