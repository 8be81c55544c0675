import { expect, onTestFinished, test, vi } from 'vitest';
import { keepConnected } from './keep-connected.ts';
import { createPlayer } from './player.ts';

// In full: the test server finds files by these texts.
const memoAddress = new URL(
  '../../../../../../cloud/files/samples/Recordings/Voice memo from the pier.m4a',
  import.meta.url,
).href;

test('a recording goes on where it was, also when its cloud goes away again at once', async () => {
  const player = createPlayer(document.body, { address: memoAddress, isAudio: true, label: '' });
  onTestFinished(() => player.dispose());
  await expect.poll(() => player.readyState()).toBe(4);
  player.currentTime(12);
  await expect.poll(() => player.seeking()).toBe(false);

  const isReady = vi.spyOn(player, 'readyState').mockReturnValue(1);
  const findAddress = vi.fn<() => Promise<string | undefined>>(async () => memoAddress);
  for (const address of [undefined, '/gone.m4a', undefined]) {
    findAddress.mockResolvedValueOnce(address);
  }
  const onChange = vi.fn();
  onTestFinished(keepConnected(player, { findAddress, onChange }));
  for (const isLost of [true, false, true]) {
    await vi.waitFor(() => {
      window.dispatchEvent(new Event('online'));
      expect(onChange).toHaveBeenLastCalledWith(isLost);
    });
  }
  isReady.mockRestore();
  await expect.poll(() => player.readyState()).toBe(4);
  expect(player.currentTime()).toBe(12);
});
