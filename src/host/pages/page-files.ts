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
  const file = await findFile(folder, path);
  if (file && extname(file.path) === '.html') {
    response.setHeader('content-type', contentTypes['.html'] ?? '');
    response.setHeader('cache-control', 'no-store');
    response.end(changeHtml(await readFile(file.path, 'utf8')));
    return;
  }
  // Names of built assets hold a hash of their contents.
  const isHashed = path.startsWith('/assets/');
  sendFile(response, file, isHashed ? unchanging : 'no-cache');
}

/** Sends an image that another program may have made: nothing in it is run. */
export async function sendImage(
  response: ServerResponse,
  folder: string,
  name: string,
): Promise<void> {
  const file = await findFile(folder, name);
  const isImage = file && contentTypes[extname(file.path)]?.startsWith('image/');
  response.setHeader('content-security-policy', "default-src 'none'; style-src 'unsafe-inline'");
  sendFile(response, isImage ? file : undefined, unchanging);
}

const unchanging = 'max-age=31536000, immutable';

interface FoundFile {
  path: string;
  /** Bytes. */
  size: number;
}

/** Undefined when there is none, also outside the folder. */
async function findFile(folder: string, path: string): Promise<FoundFile | undefined> {
  const file = resolve(join(folder, decodeURIComponent(path)));
  const isInside = file.startsWith(resolve(folder) + sep);
  const info = isInside ? await stat(file).catch(() => undefined) : undefined;
  return info?.isFile() ? { path: file, size: info.size } : undefined;
}

function sendFile(response: ServerResponse, file: FoundFile | undefined, caching: string): void {
  if (!file) {
    response.writeHead(404).end();
    return;
  }
  const type = contentTypes[extname(file.path)] ?? 'application/octet-stream';
  response.setHeader('content-type', type);
  response.setHeader('cache-control', caching);
  response.setHeader('content-length', file.size);
  createReadStream(file.path)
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
