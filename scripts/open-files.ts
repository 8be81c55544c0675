import { readdirSync, readlinkSync } from 'node:fs';

/** Which of these folders hold a file that a running program has open. Only Linux tells. */
export function foldersInUse(folders: readonly string[]): ReadonlySet<string> {
  const inUse = new Set<string>();
  for (const processId of namesIn('/proc').filter((name) => /^\d+$/.test(name))) {
    const files = `/proc/${processId}/fd`;
    for (const name of namesIn(files)) {
      const path = targetOf(`${files}/${name}`);
      const folder = folders.find((one) => path.startsWith(`${one}/`));
      if (folder) inUse.add(folder);
    }
  }
  return inUse;
}

/** None where the process has ended or belongs to somebody else. */
function namesIn(folder: string): string[] {
  try {
    return readdirSync(folder);
  } catch {
    return [];
  }
}

function targetOf(link: string): string {
  try {
    return readlinkSync(link);
  } catch {
    return '';
  }
}
