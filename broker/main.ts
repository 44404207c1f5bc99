import { startBroker } from './broker';

const port = Number(process.argv[2] ?? process.env['BROKER_PORT'] ?? 4201);
await startBroker({ port });
console.log(`The local broker listens on 127.0.0.1:${port}`);
