import { readFile, stat } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import { extname, join, normalize } from 'node:path';

const types: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
};

/** Serves the built app; whatever a visitor goes to that is no file is one of the app's own routes. */
export function serveApp(directory: string, port: number): Promise<Server> {
  const server = createServer(async (request, response) => {
    const path = normalize(new URL(request.url ?? '/', 'http://app').pathname);
    try {
      // a symbol at its end can look like a file: "/chart/view/TSLA.nq"
      const isVisit = request.headers.accept?.includes('text/html');
      const file = (await isFile(join(directory, path))) || !isVisit ? path : 'index.html';
      const content = await readFile(join(directory, file));
      response.writeHead(200, { 'Content-Type': types[extname(file)] ?? 'application/octet-stream' });
      response.end(content);
    } catch {
      response.writeHead(404).end();
    }
  });
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', () => resolve(server));
  });
}

async function isFile(path: string): Promise<boolean> {
  const found = await stat(path).catch(() => null);
  return found?.isFile() ?? false;
}

/** Below the ports that the system gives to outgoing connections, so that the one above stays free too. */
export async function onFreePort<Server>(listen: (port: number) => Promise<Server>) {
  for (;;) {
    const port = 20_000 + 2 * Math.floor(Math.random() * 6000);
    try {
      return { server: await listen(port), port };
    } catch (failure) {
      if ((failure as NodeJS.ErrnoException).code !== 'EADDRINUSE') throw failure;
    }
  }
}
