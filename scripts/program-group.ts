import { spawn } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { readdir, readFile } from 'node:fs/promises';
import { text } from 'node:stream/consumers';

export interface ProgramResult {
  exitCode: number;
  /** What it printed, if that was to be kept. */
  output: string;
}

/** Runs scripts on our Node, and ends all that they leave running, however it was started. */
export class ProgramGroup {
  readonly #mark = randomUUID();

  /**
   * @param output "shown" as it comes, or "kept" so that programs that run side by side don't mix
   *   their lines.
   */
  async run(
    args: readonly string[],
    { env = process.env, output = 'shown' as 'shown' | 'kept' } = {},
  ): Promise<ProgramResult> {
    const stdio = output === 'shown' ? 'inherit' : 'pipe';
    const child = spawn(process.execPath, args, {
      // Inherited by whatever is started from there, so that `end` finds it.
      env: { ...env, VESK_STARTED_BY: this.#mark },
      stdio: ['ignore', stdio, stdio],
    });
    const kept = Promise.all([child.stdout, child.stderr].map((stream) => stream && text(stream)));
    const [exitCode] = await once(child, 'exit');
    return { exitCode: exitCode ?? 1, output: output === 'kept' ? (await kept).join('') : '' };
  }

  /** Ends everything at once and answers the command lines of what was still running. */
  async end(): Promise<string[]> {
    const names = process.platform === 'linux' ? await readdir('/proc') : [];
    const processIds = names.map(Number).filter((id) => id > 0 && id !== process.pid);
    const ended = await Promise.all(processIds.map((id) => this.#endIfOurs(id)));
    return ended.filter((commandLine) => commandLine !== undefined);
  }

  async #endIfOurs(processId: number): Promise<string | undefined> {
    try {
      const environment = await readFile(`/proc/${processId}/environ`, 'utf8');
      if (!environment.split('\0').includes(`VESK_STARTED_BY=${this.#mark}`)) return undefined;
      const commandLine = await readFile(`/proc/${processId}/cmdline`, 'utf8');
      process.kill(processId, 'SIGKILL');
      return commandLine.replaceAll('\0', ' ').trim();
    } catch {
      // The program ended meanwhile, or belongs to somebody else.
      return undefined;
    }
  }
}
