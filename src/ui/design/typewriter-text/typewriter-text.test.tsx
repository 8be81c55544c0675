/*
 * Renders the component in the theme and checks its chunks: their text, their delays, and that
 * completion is told once.
 */
import { expect, it, vi } from 'vitest';
import { renderInTheme } from '../testing/render-in-theme.tsx';
import { TypewriterText, type TypewriterTextProps } from './typewriter-text.tsx';

async function chunksOf(props: TypewriterTextProps) {
  const { container } = await renderInTheme(<TypewriterText {...props} />);
  // Finds only the animated chunks: the spans around whole words carry `--wi:`, which doesn't
  // match.
  return [...container.querySelectorAll<HTMLElement>('[style*="--i:"]')];
}

it('lets words appear one after another and tells when the last is there', async () => {
  const onComplete = vi.fn();
  const chunks = await chunksOf({ text: 'Good morning', speed: 20, duration: 40, onComplete });
  expect(chunks.map((chunk) => chunk.textContent)).toEqual(['Good', 'morning']);
  // The delay is place times speed: 1 × 20 ms for the second word.
  expect(chunks.map((chunk) => getComputedStyle(chunk).animationDelay)).toEqual(['0s', '0.02s']);
  await vi.waitFor(() => expect(onComplete).toHaveBeenCalledOnce(), 20_000);
});

it('counts letters as readers see them, and leaves the text whole for those who listen', async () => {
  const chunks = await chunksOf({ text: 'né 👩‍💻ab', mode: 'character' });
  expect(chunks.map((chunk) => chunk.textContent)).toEqual(['n', 'é', '👩‍💻', 'a', 'b']);
  // The count runs on across words, and the blank takes no number.
  expect(chunks.map((chunk) => chunk.dataset.letterIndex)).toEqual(['0', '1', '2', '3', '4']);
  expect(chunks.map((chunk) => chunk.parentElement?.dataset.wordIndex)).toEqual([
    '0',
    '0',
    '1',
    '1',
    '1',
  ]);
  const hidden = chunks[0]?.closest('[aria-hidden]');
  expect(hidden?.textContent).toBe('né 👩‍💻ab');
  // The copy for screen readers stands right before the hidden letters.
  expect(hidden?.previousElementSibling?.textContent).toBe('né 👩‍💻ab');
});

it('completes an empty text, too', async () => {
  const onComplete = vi.fn();
  // Splitting an empty text gives one empty word, whose animation still ends.
  expect(await chunksOf({ text: '', duration: 10, onComplete })).toHaveLength(1);
  await vi.waitFor(() => expect(onComplete).toHaveBeenCalledOnce(), 20_000);
});
