import { lstatSync, mkdirSync } from 'node:fs';
import { enableCompileCache } from 'node:module';
import { homedir } from 'node:os';
import { dirname, join } from 'node:path';

/**
 * Keeps the compiled code of this thread for the next start, in a folder that only this user can write.
 * What lies there is run: Node's own choice is a folder for temporary files, where another user of the
 * machine may have come first. Called before anything large is loaded. Programs of ours that this process
 * starts keep theirs there by themselves.
 */
export function keepCompiledCode(): void {
  // Set by the command that started us, for a folder of the build.
  if (process.env.NODE_COMPILE_CACHE) {
    enableCompileCache();
    return;
  }
  const folder = join(process.env.XDG_CACHE_HOME || join(homedir(), '.cache'), 'vesk', 'code');
  try {
    mkdirSync(folder, { recursive: true, mode: 0o700 });
    if (![dirname(folder), folder].every(isOurs)) return;
    enableCompileCache(folder);
    process.env.NODE_COMPILE_CACHE = folder;
  } catch {
    // The start takes a little longer.
  }
}

/** The home folder itself may be a shared one. */
function isOurs(folder: string): boolean {
  const { uid, mode } = lstatSync(folder);
  return !process.getuid || (uid === process.getuid() && (mode & 0o022) === 0);
}
