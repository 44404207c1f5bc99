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
    // an answer goes at once: the page has then dealt with it before whatever follows it
    if (message.messageType !== MessageType.Notification) post();
    // prices come in bursts: one by one, each would cost the page a task
    else if (decoded.length === 1) setTimeout(post);
  });
});
postMessage('started');
