/*
 * Starts the local broker and, once startBroker has resolved, prints who can log in.
 */
import { startBroker } from './broker';
import { PASSWORD, introductions } from './users/people';

/**
 * The argument goes before the environment variable.
 */
const port = Number(process.argv[2] ?? process.env['BROKER_PORT'] ?? 4201);
await startBroker({ port }).catch((error: NodeJS.ErrnoException) => {
  // A taken port gets a short message; other errors are thrown on.
  if (error.code !== 'EADDRINUSE') throw error;
  console.error(`Port ${port} is taken. Is the local broker running already?`);
  process.exit(1);
});

const width = Math.max(...introductions.map(({ email }) => email.length));
console.log(`The local broker listens on 127.0.0.1:${port}. Look around as a guest, or log in:\n`);
for (const { email, about } of introductions) console.log(`  ${email.padEnd(width)}  ${about}`);
console.log(`\nThe password is always "${PASSWORD}".`);
