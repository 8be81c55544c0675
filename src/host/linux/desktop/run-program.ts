import { spawn } from 'node:child_process';

/** Ends the program together with everything that it started when its time is over. */
export function runProgram(
  program: string,
  args: readonly string[],
  options: { timeoutMs: number; input?: string; env?: NodeJS.ProcessEnv },
): Promise<{ stdout: string; stderr: string }> {
  return new Promise((resolve, reject) => {
    // A process group of its own is what can be ended as a whole.
    const child = spawn(program, args, {
      detached: true,
      env: options.env ? { ...process.env, ...options.env } : process.env,
    });
    const output = { stdout: '', stderr: '' };
    for (const name of ['stdout', 'stderr'] as const) {
      child[name].setEncoding('utf8').on('data', (text: string) => {
        output[name] += text;
      });
    }
    // The program may end without reading its input.
    child.stdin.on('error', () => undefined);
    child.stdin.end(options.input ?? '');

    let isLate = false;
    const endGroup = () => {
      if (child.pid === undefined) return;
      try {
        process.kill(-child.pid, 'SIGKILL');
      } catch {
        // The whole group of processes has ended.
      }
    };
    const impatience = setTimeout(() => {
      isLate = child.exitCode === null;
      endGroup();
    }, options.timeoutMs);
    process.once('exit', endGroup);
    const settle = () => {
      clearTimeout(impatience);
      process.off('exit', endGroup);
    };

    child.once('error', (error) => {
      settle();
      reject(error);
    });
    // "close" comes later than "exit": by then both outputs are complete.
    child.once('close', (code, signal) => {
      settle();
      if (code === 0) return resolve(output);
      const reason = isLate
        ? `took longer than ${options.timeoutMs} ms`
        : `ended with ${signal ?? `code ${code}`}`;
      reject(new Error(`${program} ${reason}. ${output.stderr.trim()}`.trim()));
    });
  });
}
