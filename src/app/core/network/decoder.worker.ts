import { type DecodedMessage, MessageType } from './decoded-message';
import { decodeFrame } from './frame-decoder';

let decoded: DecodedMessage[] = [];

function post(): void {
  if (decoded.length) postMessage(decoded);
  decoded = [];
}

addEventListener('message', ({ data }: MessageEvent<{ bin: ArrayBuffer }>) => {
  decodeFrame(new Uint8Array(data.bin), (message) => {
    decoded.push(message);
    // what follows an answer may build on what the page makes of it, and finds that done in a task of its own
    if (message.messageType !== MessageType.Notification) post();
    // prices come in bursts: one by one, each would cost the page a task
    else if (decoded.length === 1) setTimeout(post);
  });
});
postMessage('started');
