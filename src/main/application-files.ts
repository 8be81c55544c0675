import { dirname, join, resolve } from 'node:path';

/**
 * Where the application's own files are. All code of the main process and the workers is built into
 * one folder beside the others; this file has to stay where it is for that to be true of sources.
 */
const folder = import.meta.dirname;
const extension = import.meta.filename.endsWith('.ts') ? 'ts' : 'js';
/** Built, as users start it; not the sources, which `npm run dev` starts. */
const isBuilt = extension === 'js';
const built = isBuilt ? dirname(folder) : resolve(folder, '../../.builds/development');

export const applicationFiles = {
  isBuilt,
  /** Every worker starts here. */
  workerBoot: join(folder, `worker-boot.${extension}`),
  /** Runs in each page before the page's own scripts. */
  bridgeScript: join(built, 'bridge/bridge.js'),
  /** What is handed to the desktop: icons and the like. */
  resources: isBuilt ? join(built, 'resources') : join(folder, 'resources'),
  /** A folder, or a server that builds the pages while a developer changes them. */
  pages: process.env.VESK_DEVELOPMENT_SERVER
    ? { developmentServer: process.env.VESK_DEVELOPMENT_SERVER }
    : { folder: join(built, 'pages') },
};
