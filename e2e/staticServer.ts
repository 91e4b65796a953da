import { createReadStream, existsSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import { once } from 'node:events';
import path from 'node:path';

/** The application finds its server under the page's own host, at the port that `npm run e2e:build` sets. */
export const LEARNING_SERVER_PORT = 3100;

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.css': 'text/css',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
  '.mp3': 'audio/mpeg',
  '.gif': 'image/gif',
};

/** Serves an exported application as a web host does: unknown paths get index.html. */
export async function serveStatic(root: string, host: string, port: number) {
  // Some addresses carry whole texts, and a page's files are asked for with its address: Node stops at 16 KB by itself.
  const server = createServer({ maxHeaderSize: 1024 * 1024 }, (request, response) => {
    const asked = path.join(
      root,
      path.normalize(decodeURIComponent((request.url ?? '/').split('?')[0] ?? '/')),
    );
    const file = existsSync(asked) && statSync(asked).isFile() ? asked : path.join(root, 'index.html');
    response.writeHead(200, { 'content-type': TYPES[path.extname(file)] ?? 'application/octet-stream' });
    createReadStream(file).pipe(response);
  });
  server.listen(port, host);
  await once(server, 'listening');
  return server;
}
