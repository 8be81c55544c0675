import { getIsLauncher } from '#runtime/environment.ts';
import type { WindowName } from '#services/pelloc-window/contract.ts';

/** Both windows load the same interface; the page's bridge tells which one this is. */
export const isLauncherWindow = getIsLauncher();

export const processName = isLauncherWindow ? 'renderer-launcher' : 'renderer';

export const ownWindow: WindowName = isLauncherWindow ? 'pelloc-launcher' : 'pelloc-persistent';
