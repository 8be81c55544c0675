import { execFile } from 'node:child_process';
import { extname, resolve } from 'node:path';
import { promisify } from 'node:util';
import { tagged } from '#runtime/logging/logger.ts';

const logger = tagged('deep-links');
const registrationTool =
  '/System/Library/Frameworks/CoreServices.framework/Frameworks/LaunchServices.framework/Support/lsregister';
const runProgram = promisify(execFile);

/**
 * For builds of developers on macOS: the system stops opening our links with them, or they would take
 * the place of the installed application.
 */
export async function unregisterDevProtocolHandler(
  programFile = process.execPath,
  run: (program: string, args: string[]) => Promise<unknown> = runProgram,
): Promise<void> {
  const bundle = resolve(programFile, '../../..');
  if (extname(bundle) !== '.app') {
    logger.debug(
      'Skipping protocol handler unregistration, resolved path does not point to an app bundle',
    );
    return;
  }
  try {
    await run(registrationTool, ['-u', bundle]);
  } catch (error) {
    logger.debug(
      'Failed to unregister development protocol handler, this should be safe to ignore and only happens in development',
      error,
    );
  }
}
