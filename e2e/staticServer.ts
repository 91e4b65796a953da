import { once } from 'node:events';
import { createReadStream, existsSync, readFileSync, statSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import type { LearningServer } from '../learning-server/server';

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

/**
 * Serves an exported application as a web host does, at a free port: unknown paths get index.html. The application
 * was built with `build.env`, and learns here which port its learning server has.
 */
export async function serveStatic(root: string, { apiBaseUrl }: LearningServer) {
  const apiPort = new URL(apiBaseUrl).port;
  // Some addresses carry whole texts, and a page's files are asked for with its address: Node stops at 16 KB by itself.
  const server = createServer({ maxHeaderSize: 1024 * 1024 }, (request, response) => {
    const asked = path.join(
      root,
      path.normalize(decodeURIComponent((request.url ?? '/').split('?')[0] ?? '/')),
    );
    const file = existsSync(asked) && statSync(asked).isFile() ? asked : path.join(root, 'index.html');
    const extension = path.extname(file);
    response.writeHead(200, { 'content-type': TYPES[extension] ?? 'application/octet-stream' });
    if (extension !== '.js') return createReadStream(file).pipe(response);
    // As Latin-1 each byte stays what it is.
    response.end(readFileSync(file, 'latin1').replaceAll('learning-server-port', apiPort), 'latin1');
  });
  server.listen(0, '127.0.0.1');
  await once(server, 'listening');
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    close() {
      server.closeAllConnections();
      server.close();
    },
  };
}
