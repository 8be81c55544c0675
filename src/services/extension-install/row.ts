import { provide } from '#mesh/services.ts';
import type { ServiceRow } from '../start-row.ts';

/** Browsers on Linux take extensions from their users only. A caller learns so at once. */
export const extensionInstallRow: ServiceRow = {
  service: 'extension-install',
  level: 'nonFatal',
  start: () => provide('extension-install', { triggerExtensionInstall }, { dependencies: [] }),
};

async function triggerExtensionInstall(): Promise<void> {
  throw new Error('No program may install a browser extension here');
}
