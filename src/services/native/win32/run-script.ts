import { execFile } from 'node:child_process';
import { tagged } from '#runtime/logging/logger.ts';

const timeLimitMs = 10_000;

const log = tagged('native/utils/win32');

export class PowerShellTimeoutError extends Error {
  override name = 'PowerShellTimeoutError';
}

/**
 * Runs a script of PowerShell and gives the JSON value that it prints; undefined when it prints none.
 * Fails when the script does or complains: no answer isn't an empty one.
 */
export function getCommandLineResult(
  script: string,
  { program = 'powershell.exe', signal }: { program?: string; signal?: AbortSignal } = {},
): Promise<unknown> {
  return new Promise((resolve, reject) => {
    const args = ['-NoProfile', '-NonInteractive', '-Command', script];
    const options = { maxBuffer: 50_000_000, windowsHide: true, ...(signal && { signal }) };
    const child = execFile(program, args, options, (error, stdout, stderr) => {
      clearTimeout(timer);
      const problem =
        error?.message || stderr || (stdout ? '' : 'The command gave neither error nor output');
      if (problem) {
        if (!signal?.aborted) log.errorLocal(`Error fetching win32 result: ${problem}`);
        reject(new Error(problem));
        return;
      }
      try {
        resolve(getParsedCommandLineResult(stdout));
      } catch (failure) {
        log.errorLocal("Received win32 result as stdout but couldn't parse it");
        reject(failure);
      }
    });
    const timer = setTimeout(() => {
      const isKilled = child.kill();
      const text = 'Windows powershell command timed out';
      reject(new PowerShellTimeoutError(isKilled ? text : `${text} and it could not be killed`));
    }, timeLimitMs);
  });
}

/** What stands before the value, such as the answer to a change of the code page, is no part of it. */
export function getParsedCommandLineResult(output: string): unknown {
  const start = output.search(/[[{]/);
  return start < 0 ? undefined : JSON.parse(output.slice(start));
}
