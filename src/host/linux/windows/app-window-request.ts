import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { readlink } from 'node:fs/promises';
import { connect } from 'node:net';
import { join } from 'node:path';
import { commonArguments } from '../../browser/browser-arguments.ts';

/** How long the running browser may take to answer before we ask it in the official way. */
const answerTimeMs = 2_000;

/**
 * Asks the running browser for a window without tabs and address bar, which only its command line
 * can ask for. A second start hands its arguments to the running browser through a socket and ends;
 * speaking to that socket ourselves saves nearly half a second.
 */
export async function requestAppWindow(
  program: string,
  profilePath: string,
  env: NodeJS.ProcessEnv,
  url: string,
): Promise<void> {
  const args = [...commonArguments(profilePath), `--app=${url}`];
  try {
    await askThroughSocket(profilePath, args);
  } catch {
    const [exitCode] = await once(spawn(program, args, { env, stdio: 'ignore' }), 'exit');
    if (exitCode !== 0) throw new Error(`The browser opened no window (${exitCode})`);
  }
}

/** The browser's own protocol between its starts, and so without any promise to stay as it is. */
async function askThroughSocket(profilePath: string, args: readonly string[]) {
  const socket = connect(await readlink(join(profilePath, 'SingletonSocket')));
  socket.setTimeout(answerTimeMs, () => socket.destroy(new Error('No answer')));
  let answer = '';
  socket.setEncoding('utf8').on('data', (text: string) => {
    answer += text;
  });
  socket.end(['START', process.cwd(), 'browser', ...args].join('\0'));
  await once(socket, 'close');
  if (!answer.startsWith('ACK')) throw new Error(`The browser answered "${answer}"`);
}
