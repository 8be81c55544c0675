/*
 * Checks over HTTP whom the cloud answers: first by the origin that a browser reports, then by the
 * user of the machine who runs the program. Each test starts a cloud of its own and closes it at
 * the end.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { expect, test } from 'vitest';
import { startCloud } from '../start-cloud.ts';

test('only pages of the application may ask from a browser', async () => {
  const cloud = await startCloud();
  const ask = async (origin: string, method: string) => {
    const { status, headers } = await fetch(`${cloud.origin}/2/users/get_current_account`, {
      method,
      headers: {
        origin,
        ...(method === 'OPTIONS' && {
          'access-control-request-method': 'POST',
          'access-control-request-headers': 'authorization',
        }),
      },
    });
    return [
      status,
      headers.get('access-control-allow-origin'),
      headers.get('access-control-allow-headers'),
    ];
  };
  const own = 'http://app.localhost';
  expect(await ask(own, 'OPTIONS')).toEqual([204, own, 'authorization']);
  // No token is sent, so 401 shows that the request got as far as the check of credentials.
  expect(await ask(own, 'POST')).toEqual([401, own, null]);
  // Without a display they live at a port of the application, below a name that only it knows.
  const port = new URL(cloud.origin).port;
  const visited = `http://${'0f'.repeat(16)}.localhost`;
  expect(await ask(`${visited}:${port}`, 'POST')).toEqual([401, `${visited}:${port}`, null]);
  // The first has a fitting name but a port where this process doesn't listen. Their status isn't
  // compared, only that the headers granting access are absent.
  for (const other of [
    `${visited}:1`,
    'http://app.localhost:8080',
    'https://havlund.example',
    'null',
  ]) {
    expect((await ask(other, 'OPTIONS')).slice(1)).toEqual([null, null]);
    expect((await ask(other, 'POST')).slice(1)).toEqual([null, null]);
  }
  await cloud.close();
});

/**
 * Only root may switch to another user with setuid.
 */
const isAdministrator = process.platform === 'linux' && process.getuid?.() === 0;
test.runIf(isAdministrator)('other users of the machine get no answer', async () => {
  const cloud = await startCloud();
  const nobody = 65_534;
  for (const [uid, isAnswered] of [
    [0, true],
    [nobody, false],
  ]) {
    // Exits with 0 on any response, whatever its status, and with 1 if the connection fails. The
    // run as user 0 shows that the program itself works.
    const ask = `fetch('${cloud.origin}/oauth2/authorize').then(() => 0, () => 1).then(process.exit)`;
    const program = spawn(process.execPath, ['--eval', `process.setuid(${uid}); ${ask}`]);
    const [code] = await once(program, 'exit');
    expect(code === 0, String(uid)).toBe(isAnswered);
  }
  await cloud.close();
});
