import { readdir } from 'node:fs/promises';
import { homedir } from 'node:os';
import { join } from 'node:path';

/** Where Google's client shows the user's files, if it is installed. */
export async function findGoogleDrive(home = homedir()): Promise<string | null> {
  const folder = join(home, 'Library/CloudStorage');
  const entries = await readdir(folder, { withFileTypes: true }).catch(() => []);
  const drive = entries.find((entry) => entry.name.includes('GoogleDrive') && entry.isDirectory());
  return drive ? join(folder, drive.name) : null;
}
