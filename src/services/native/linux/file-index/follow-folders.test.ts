/*
 * Swaps a fake mount list between two ticks and expects one call for the mount that went, then one
 * for the mount that came.
 */
import { expect, test, vi } from 'vitest';
import { followFolders } from './follow-folders.ts';

test('tells where a drive is opened or closed within the folders', async () => {
  const line = (id: number, path: string) => `${id} 28 0:${id} / ${path} rw - fuse vault rw\n`;
  const others = line(1, '/') + line(2, '/proc') + line(3, '/home/zoe-old/disk');
  let list = others + line(4, '/home/zoe/Closed');
  const changed = vi.fn();
  using _following = followFolders(['/home/zoe'], 1, changed, () => list);
  // Mount lists write a space as \040, octal for 32.
  list = others + line(5, '/home/zoe/My\\040vault');
  await vi.waitFor(() => expect(changed).toHaveBeenCalledTimes(2));
  expect(changed.mock.calls).toEqual([['/home/zoe/Closed'], ['/home/zoe/My vault']]);
});
