import type { Host } from './host.ts';
import type { HostOptions } from './host-options.ts';
import { createLinuxHost } from './linux/linux-host.ts';

/**
 * The desktop that this process runs on. Where it can't draw windows, the interface opens in the
 * user's own browser.
 */
export function createHost(options: HostOptions): Promise<Host> {
  const display = process.platform === 'linux' ? process.env.DISPLAY : undefined;
  return createLinuxHost({ ...options, display });
}
