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
  expect(await ask(own, 'POST')).toEqual([401, own, null]);
  for (const other of ['http://app.localhost:8080', 'https://havlund.example', 'null']) {
    expect((await ask(other, 'OPTIONS')).slice(1)).toEqual([null, null]);
    expect((await ask(other, 'POST')).slice(1)).toEqual([null, null]);
  }
  await cloud.close();
});
