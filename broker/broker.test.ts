/*
 * Drives a real broker over HTTP and WebSocket and checks the bytes and status codes that come
 * back. Each test gets a broker of its own on a free port, so a failure, a delay or a cut
 * connection set up in one doesn't reach the next. The socket tests talk through `connect`, which
 * queues what arrives, so they must take the messages in order, the two opening frames included.
 */
import { once } from 'node:events';
import { request } from 'node:http';
import { WebSocket } from 'ws';
import { startBroker, type Broker } from './broker';

describe('the local broker', () => {
  let broker: Broker;
  beforeEach(async () => void (broker = await startBroker()));
  afterEach(() => broker.close());

  it('asks for a login, answers it and the keep-alive', async () => {
    const line = connect(broker.port);
    expect(await line.next()).toBe('022901');
    expect(await line.next()).toBe('022902');
    line.say('\n');
    expect(await line.next()).toBe('\n');
    line.say('{"m":"Subscribe","p":{"r":5,"f":[13,9]}}');
    expect(await line.next()).toBe('0419052109');
    line.say('{"m":"Request","p":{"m":97,"r":6,"f":{}}}');
    expect(await line.next()).toMatch(/^..1161190621090c/);
    line.say('{"m":"Request","p":{"m":96,"r":7,"f":{}}}');
    expect(await line.next()).toMatch(/^..116019072100/);
    // The four broken messages must neither be answered nor end the connection. An answer to one
    // of them would stand first in the queue, and the expectation for request 8 would meet it
    // instead.
    vi.spyOn(console, 'warn').mockReturnValue();
    for (const text of ['{', 'null', '{"m":"Request"}', '{"m":"Subscribe","p":{"r":8}}']) line.say(text);
    line.say('{"m":"Subscribe","p":{"r":8,"f":[13,9]}}');
    expect(await line.next()).toBe('0419082100');
  });

  it.each([
    [{}, true],
    [{ origin: 'http://localhost:4200' }, true],
    [{ origin: 'http://localhost.example' }, false],
    [{ origin: 'null' }, false],
    [{ host: 'rebound.example' }, false],
  ])('answers controls and sockets with the headers %j: %s', async (headers, isAnswered) => {
    const address = `127.0.0.1:${broker.port}`;
    const control = request(`http://${address}/control/cut`, { method: 'POST', headers }).end();
    const [{ statusCode }] = await once(control, 'response');
    expect(statusCode).toBe(isAnswered ? 204 : 403);
    // A refused handshake makes the socket emit an error, on which `once` rejects. The status is
    // part of that error's message.
    const opening = once(new WebSocket(`ws://${address}`, { headers }), 'open');
    await (isAnswered ? opening : expect(opening).rejects.toThrow('403'));
  });

  // The bodies cover how arguments are read: an empty one means no arguments, so `advance` misses
  // its amount, while a bare 1000 counts as [1000] and passes.
  it.each<[string, string, number, unknown]>([
    ['advance', '["1000"]', 400, 'advance takes [amount], not ["1000"]'],
    ['advance', '[-5]', 400, expect.stringMatching(/^advance takes/)],
    ['advance', '', 400, expect.stringMatching(/^advance takes/)],
    ['advance', '{', 400, 'The arguments come as a JSON list'],
    ['advance', '1000', 204, ''],
    ['openDeal', '[90001, "EURUSD", "up", 5]', 400, expect.stringMatching(/^openDeal takes/)],
    ['movePrice', '["NONE", 5]', 400, 'There is no instrument NONE'],
    ['answerLate', '[5, 96]', 204, ''],
    ['enrolments', '', 200, '[]'],
    ['tokenOf', '["sms@orvexa.test"]', 200, expect.stringMatching(/^"\w{32}"$/)],
    ['nothing', '', 404, 'There is no control nothing'],
  ])('answers the control %s with %s: %i', async (name, body, status, text) => {
    const address = `http://127.0.0.1:${broker.port}/control/${name}`;
    const response = await fetch(address, { method: 'POST', body });
    expect([response.status, (await response.text()).trim()]).toEqual([status, text]);
  });

  it('fails, delays and breaks off as a test asks', async () => {
    const line = connect(broker.port);
    await line.next();
    await line.next();
    // This fails one login only: the second login below is answered normally, though late.
    broker.refuseLogin();
    line.say('{"m":"Request","p":{"m":96,"r":1,"f":{}}}');
    expect(await line.next()).toBe('0b1160190121160c00000000');
    broker.answerLate(30);
    line.say('{"m":"Request","p":{"m":96,"r":2,"f":{}}}');
    line.say('\n');
    // The keep-alive was sent after the login but overtakes it, because the delay holds back
    // answers to commands alone.
    expect(await line.next()).toBe('\n');
    expect(await line.next()).toMatch(/^..116019022100/);
    broker.fallSilent();
    line.say('\n');
    broker.cut();
    // The silent connection leaves the last keep-alive unanswered, so the next thing heard is the
    // end. 1006 is what a socket reports when it closes without a closing handshake.
    expect(await line.next()).toBe('closed 1006');
  });
});

/** What arrives over one connection, in order: text as it is, frames in hexadecimal. */
function connect(port: number) {
  const heard: string[] = [];
  // Does nothing until `next` waits, so what arrives earlier just stays in the queue. There is
  // room for one waiting call: a second one at the same time would replace the first, which would
  // then never resolve.
  let wake = () => {};
  const hear = (text: string) => {
    heard.push(text);
    wake();
  };
  const socket = new WebSocket(`ws://127.0.0.1:${port}`);
  socket.on('message', (data: Buffer, isBinary) => hear(isBinary ? data.toString('hex') : String(data)));
  socket.on('close', (code) => hear(`closed ${code}`));
  return {
    // Sending throws while the socket is still connecting, so await a first message before calling
    // this.
    say: (text: string) => socket.send(text),
    async next(): Promise<string> {
      if (!heard.length) await new Promise<void>((resolve) => (wake = resolve));
      return heard.shift()!;
    },
  };
}
