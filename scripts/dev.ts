import { join, resolve } from 'node:path';
import { build, createServer } from 'vite';
import { runProgram } from './run-program.mjs';

/** Runs the application from its sources. Pages change while they are open; the rest by a restart. */
const root = resolve(import.meta.dirname, '..');
const server = await createServer({
  configFile: join(root, 'vite.config.ts'),
  server: { host: '127.0.0.1' },
});
await server.listen();
await build({
  configFile: join(root, 'vite.bridge.config.ts'),
  logLevel: 'warn',
  build: { outDir: join(root, '.builds/development/bridge') },
});

const [address] = server.resolvedUrls?.local ?? [];
process.exitCode = await runProgram(
  process.execPath,
  [join(root, 'src/main/main.ts'), ...process.argv.slice(2)],
  { env: { ...process.env, VESK_DEVELOPMENT_SERVER: address } },
);
await server.close();
