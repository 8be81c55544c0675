/*
 * Lists a folder and asks for its shared link, against an API that knows the folder only under the
 * team's root. A call without that root finds no path, so both functions must send the same one.
 */
import { expect, it } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { listEntries, resolveFolderSharedLink } from './folders.ts';

it('a folder of a team is shared from where its path was read', async () => {
  const main = startTestProcess();
  main.provide('vesk-auth', {
    getCurrentAccount: async () => ({ account_id: 'a', root_info: { root_namespace_id: '7' } }),
  });
  const teamRoot = JSON.stringify({ '.tag': 'namespace_id', namespace_id: '7' });
  const folders = new Map([[teamRoot, '/Maya/Plans']]);
  main.provide('hvk-api', {
    callApiV2: (async (
      route: string,
      { path }: { path: string },
      _auth: string,
      { pathRoot = '' } = {},
    ) => {
      const known = folders.get(pathRoot);
      if (route === 'filesListFolder') return { entries: [{ path_display: known }] };
      // Stands for a path read from another root than the one it is now used with.
      if (!known || known !== path) throw new Error('not_found');
      // No link exists yet, which leads on to making one.
      return route === 'sharingListSharedLinks' ? { links: [] } : { url: 'https://link' };
    }) as never,
  });
  const [entry] = await listEntries('/Maya');
  expect(await resolveFolderSharedLink(entry?.path_display ?? '')).toBe('https://link');
});
