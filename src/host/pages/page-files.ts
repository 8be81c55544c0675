import { createReadStream } from 'node:fs';
import { readFile, stat } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, resolve, sep } from 'node:path';

/** Sends a file of the pages' folder. `changeHtml` gets the text of pages before they are sent. */
export async function sendPageFile(
  response: ServerResponse,
  folder: string,
  path: string,
  changeHtml: (html: string) => string,
): Promise<void> {
  const file = resolve(join(folder, decodeURIComponent(path)));
  const isInside = file.startsWith(resolve(folder) + sep);
  const info = isInside ? await stat(file).catch(() => undefined) : undefined;
  if (!info?.isFile()) {
    response.writeHead(404).end();
    return;
  }

  response.setHeader('content-type', contentTypes[extname(file)] ?? 'application/octet-stream');
  if (extname(file) === '.html') {
    response.setHeader('cache-control', 'no-store');
    response.end(changeHtml(await readFile(file, 'utf8')));
    return;
  }
  // Names of built assets hold a hash of their contents.
  const isHashed = path.startsWith('/assets/');
  response.setHeader('cache-control', isHashed ? 'max-age=31536000, immutable' : 'no-cache');
  response.setHeader('content-length', info.size);
  createReadStream(file)
    .once('error', () => response.destroy())
    .pipe(response);
}

const contentTypes: Readonly<Record<string, string>> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.mjs': 'text/javascript; charset=utf-8',
  '.mp4': 'video/mp4',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webm': 'video/webm',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};
