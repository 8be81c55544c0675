/*
 * Follows one optimistic change from the page to the cloud and back. The read route answers "Ada"
 * each time it is called, while any other route stays pending until the test calls `refuse`. A
 * query and a change share one hook, so the name on the page shows what `show` patched in and what
 * its undo left behind.
 */
import { QueryClientProvider, useQuery } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import { cloudQuery, patchAnswer, useCloudChange } from './cloud-query.ts';
import { queryClient } from './query-client.ts';

const metadata = cloudQuery('userMetadataUserMetadataGet', { metadata: ['name'] });
const withName = (name: string) => () => ({ metadata: { name } });

const Page = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);

test('a change shows at once, and goes when the cloud refuses it unless it was changed again', async () => {
  using main = startTestProcess();
  // Replaced when a change reaches `callApiV2`, which happens after `show` was awaited. Calling it
  // earlier would settle nothing, so the tests first wait for the new name.
  let refuse = (_: Error) => {};
  main.provide('hvk-api', {
    callApiV2: ((route: string) =>
      route === metadata.queryKey[0]
        ? Promise.resolve({ metadata: { name: 'Ada' } })
        : new Promise((_resolve, reject) => {
            refuse = reject;
          })) as never,
  });
  const { result } = await renderHook(
    () => ({
      name: useQuery(metadata).data?.metadata?.name,
      rename: useCloudChange('userMetadataUserMetadataSet', {
        show: ({ metadata: { name = '' } }) => patchAnswer(metadata, withName(name)),
      }),
    }),
    { wrapper: Page },
  );
  const expectName = (name: string) =>
    vi.waitFor(() => expect(result.current.name).toBe(name), 10_000);
  await expectName('Ada');

  // Not awaited here, since it settles only after `refuse`.
  const refused = result.current.rename.mutateAsync({ metadata: { name: 'Bea' } });
  await expectName('Bea');
  refuse(new Error('No'));
  await expect(refused).rejects.toThrow('No');
  await expectName('Ada');

  const late = result.current.rename.mutateAsync({ metadata: { name: 'Cleo' } });
  await expectName('Cleo');
  // A second patch on top of "Cleo". The undo must then neither keep "Dora" nor blindly put back
  // an old copy.
  patchAnswer(metadata, withName('Dora'));
  refuse(new Error('No'));
  await expect(late).rejects.toThrow('No');
  // What the cloud has now, not what was there before the refused change.
  await expectName('Ada');
});
