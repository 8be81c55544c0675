import { createServer } from 'vite';

/** Shows all components in a browser, with hot reload. */
const server = await createServer({ configFile: 'vite.config.ts' });
await server.listen();
const [address] = server.resolvedUrls?.local ?? [];
console.log(`The gallery is at ${address}design/gallery/index.html`);
