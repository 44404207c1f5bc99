import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { createServer } from 'node:net';
import { startBroker } from '../broker/broker';

// Starts the app with its broker, which it looks for one port above its own: npm start -- 4300
const port = Number(process.argv[2] ?? 4200);

try {
  // the development server would offer another port, where the app looks in vain for its broker
  const trial = createServer().listen(port, '127.0.0.1');
  await once(trial, 'listening');
  trial.close();
  await startBroker({ port: port + 1 });
} catch (failure) {
  console.error(`${failure}\nIs the app running already? Another pair of ports: npm start -- ${port + 100}`);
  process.exit(1);
}
const app = spawn('ng', ['serve', '--port', String(port)], {
  stdio: 'inherit',
  shell: process.platform === 'win32',
});
app.on('exit', (code) => process.exit(code ?? 0));
process.on('SIGTERM', () => app.kill());
