/*
 * Imitates a web server whose files change names with each deployment, while the build on disk
 * stays untouched. The current number is put into asset names within the text that goes out, and
 * is taken off again from the paths that come in. A test raises it with `release` while a page is
 * open.
 */
import { readdir, readFile } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import { onTestFinished } from 'vitest';

const BUILD = path.resolve(import.meta.dirname, '../dist/test');

const TYPES: Partial<Record<string, string>> = {
  '.css': 'text/css',
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.svg': 'image/svg+xml',
};

/**
 * Serves the build, and after each call of `release` a newer one: all files get new names, and the old ones are
 * removed.
 */
export async function startReleases() {
  const names = new Set(await readdir(path.join(BUILD, 'assets')));
  let number = 0;
  // With number 2, `main.js` becomes `main.2.js`, but only if `assets` holds a file of that name;
  // other words with a dot stay as they are.
  const rename = (name: string) => (names.has(name) ? name.replace(/(\.\w+)$/, `.${number}$1`) : name);
  const server = createServer(async ({ url = '/' }, response) => {
    const { pathname } = new URL(url, 'http://localhost');
    const release = /\.(\d+)\.\w+$/.exec(pathname)?.[1];
    // After one release, `main.0.js` no longer fits number 1 and gets a 404, and so does an asset
    // without a number.
    const isGone = pathname.startsWith('/assets/') && release !== String(number);
    const file = pathname === '/' ? '/index.html' : pathname.replace(/\.\d+(?=\.\w+$)/, '');
    const type = TYPES[path.extname(file)];
    const content = isGone ? undefined : await readFile(path.join(BUILD, file)).catch(() => undefined);
    response.writeHead(content ? 200 : 404, { 'Content-Type': type ?? 'application/octet-stream', Vary: 'Origin' });
    // Types missing from `TYPES` go out as bytes, since turning fonts or pictures into a string
    // would damage them.
    response.end(type && content ? String(content).replaceAll(/[\w.-]+\.\w+/g, rename) : content);
  });
  await new Promise<void>((resolve) => void server.listen(0, '127.0.0.1', resolve));
  const close = () => {
    server.closeAllConnections();
    server.close();
  };
  onTestFinished(close);
  return {
    close,
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    release() {
      number += 1;
    },
  };
}
