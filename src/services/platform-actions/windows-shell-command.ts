import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';

const logger = tagged('platform-actions');

/**
 * Opens a folder or a place of the Windows shell in its Explorer, which ends with odd codes also when
 * all went well: say which ones are fine.
 */
export async function windowsShellCommand(
  target: string,
  acceptableCodes: readonly number[] = [0],
  platform: NodeJS.Platform = process.platform,
  start: typeof spawn = spawn,
): Promise<void> {
  if (platform !== 'win32') {
    logger.errorRemoteNoPii('[windowsShellCommand] Not supported on non-Windows platforms');
    throw new Error('Windows shell commands can only be run on Windows.');
  }
  try {
    const explorer = start('explorer.exe', [target], { detached: true, stdio: 'ignore' });
    const [code]: [number | null] = (await once(explorer, 'close')) as [number | null];
    if (code === null || !acceptableCodes.includes(code)) {
      throw new Error(`Explorer exited with unacceptable return code ${code}`);
    }
    logger.infoRemoteNoPii(
      `[windowsShellCommand] Process succeeded with acceptable return code ${code}`,
    );
  } catch (thrown) {
    const { message } = ensureErrorObject(thrown);
    logger.errorRemoteNoPii('[windowsShellCommand] Failed to open shell command', message);
    logger.errorLocal('[windowsShellCommand] Failed:', target);
    throw new Error(`Failed to open shell command: ${message}`);
  }
}
