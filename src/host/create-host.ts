import type { Host } from './host.ts';
import type { HostOptions } from './host-options.ts';
import { createLinuxHost } from './linux/linux-host.ts';
import { dropPictureOfFailedStart } from './linux/windows/window-picture.ts';

/**
 * The desktop that this process runs on. Where it can't draw windows, the interface opens in the
 * user's own browser.
 */
export async function createHost(options: HostOptions): Promise<Host> {
  const display = process.platform === 'linux' ? process.env.DISPLAY : undefined;
  try {
    return await createLinuxHost({ ...options, display });
  } catch (error) {
    // The display itself may be what failed.
    await dropPictureOfFailedStart(display).catch(() => undefined);
    throw error;
  }
}
