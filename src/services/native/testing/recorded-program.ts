import { chmod, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';

/** A program that answers what a real one once did, and tells how it was called. */
export interface RecordedProgram {
  path: string;
  /** Arguments of the last call. */
  calledWith(): Promise<string[]>;
}

export async function recordedProgram(
  folder: string,
  name: string,
  answer: { stdout?: string; stderr?: string; code?: number; script?: string },
): Promise<RecordedProgram> {
  const path = join(folder, name);
  const { stdout = '', stderr = '', code = 0, script = '' } = answer;
  await writeFile(`${path}.stdout`, stdout);
  await writeFile(`${path}.stderr`, stderr);
  await writeFile(
    path,
    `#!/bin/sh\nprintf '%s\\0' "$@" > '${path}.args'\n${script}\ncat '${path}.stdout'\ncat '${path}.stderr' >&2\nexit ${code}\n`,
  );
  await chmod(path, 0o755);
  return {
    path,
    async calledWith() {
      const content = await readFile(`${path}.args`, 'utf8');
      return content.split('\0').slice(0, -1);
    },
  };
}
