import { decodeFrame } from './frame-decoder';

addEventListener('message', ({ data }: MessageEvent<{ bin: ArrayBuffer }>) => {
  decodeFrame(new Uint8Array(data.bin), (message) => postMessage(message));
});
postMessage('started');
