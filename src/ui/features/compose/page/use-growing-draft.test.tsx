/*
 * Renders drafts through `useGrowingDraft` and collects each text that reaches the page in the
 * shared `shown`, so that gradual growth can be told from a single change.
 */
import { useLayoutEffect } from 'react';
import { expect, test } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { useGrowingDraft } from './use-growing-draft.ts';

const shown: string[] = [];

function Draft({ draft, written }: { draft: string; written?: string }) {
  const { shownDraft, isGrowing } = useGrowingDraft(draft, written);
  // Depends on the text alone, so a render that leaves it as it was adds no entry.
  useLayoutEffect(() => void shown.push(shownDraft), [shownDraft]);
  return <p data-is-growing={isGrowing}>{shownDraft}</p>;
}

test('what the assistant writes comes word by word, what the user writes at once', async () => {
  const screen = await renderInTheme(<Draft draft="" />);
  const words = Array.from({ length: 40 }, (_, index) => `word${index}`);
  const answer = words.join(' ');
  await screen.rerender(<Draft draft={answer} written={answer} />);
  const text = screen.getByRole('paragraph');
  await expect.element(text).toHaveAttribute('data-is-growing', 'false');
  await expect.element(text).toHaveTextContent(answer);
  // At 18 ms a word, forty words take about 720 ms, time for many frames.
  expect(shown.length).toBeGreaterThan(3);
  for (const [index, state] of shown.entries()) {
    expect(answer.startsWith(state)).toBe(true);
    expect(state.length).toBeGreaterThanOrEqual(shown[index - 1]?.length ?? 0);
  }
  shown.length = 0;
  // `written` stays the same, so the hook starts no steps and the longer draft is one entry.
  await screen.rerender(<Draft draft={`${answer} mine`} written={answer} />);
  await expect.element(text).toHaveTextContent(`${answer} mine`);
  expect(shown).toEqual([`${answer} mine`]);
});
