/*
 * Tests the preview card in a real list of buttons, and the placing arithmetic on its own with
 * plain numbers. Clicking a button hands its row and element to the tooltip, whose text is then
 * polled because the card opens after a delay. The onboarding service is replaced by one counter
 * in memory, which the first test both starts from and checks at the end.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { useRef, useState } from 'react';
import { expect, it, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { sampleResults } from '../testing/sample-results.ts';
import { placePreview } from './place-preview.ts';
import { ResultPreviewTooltip } from './result-preview-tooltip.tsx';
import { fullResultsPreview, itemPreview } from './result-previews.tsx';

/**
 * Two of the three permitted suggestion cards are used up, so the suggested query may still open
 * one, which raises the count to 3.
 */
const onboarding = { seen: 2 };
const main = startTestProcess();
main.provide('onboarding', {
  get: (async () => onboarding.seen) as never,
  set: (async (_: string, value: number) => {
    onboarding.seen = value;
  }) as never,
});

const { sheet, file } = sampleResults();
const rows = [
  { type: 'search-result', uuid: 'sheet', pipelineUuid: 'p1', result: sheet },
  { type: 'search-result', uuid: 'file', pipelineUuid: 'p1', result: file },
  { type: 'recent-chat', uuid: 'chat', result: { uuid: 'chat', title: 'Chat' } },
  { type: 'suggested-query', uuid: 'query', result: { uuid: 'query', query: 'budget' } },
] as TypeaheadResult[];

function List({ onShown }: { onShown: (row: TypeaheadResult) => void }) {
  const listRef = useRef<HTMLDivElement>(null);
  const rowRef = useRef<HTMLElement | null>(null);
  const [row, setRow] = useState<TypeaheadResult>();
  return (
    <QueryClientProvider client={new QueryClient()}>
      <div ref={listRef} style={{ width: 300 }}>
        {rows.map((each) => (
          <button
            key={each.uuid}
            type="button"
            onClick={({ currentTarget }) => {
              // Set before the state, so that the element is the right one when the new row is
              // rendered and the card measures it.
              rowRef.current = currentTarget;
              setRow(each);
            }}
          >
            {each.uuid}
          </button>
        ))}
      </div>
      <ResultPreviewTooltip
        typeaheadQuery="budget"
        previewOf={({ type, result }) =>
          type === 'search-result' ? itemPreview(result, true) : fullResultsPreview()
        }
        row={row}
        rowRef={rowRef}
        onShown={onShown}
        containerRef={listRef}
        isModalSurface
      />
    </QueryClientProvider>
  );
}

it('tells of documents and, a few times, of the search; each once in a run', async () => {
  const onShown = vi.fn();
  const screen = await renderInTheme(<List onShown={onShown} />);
  const card = screen.getByRole('tooltip');
  const textOfCard = () => card.query()?.textContent;
  const choose = (name: string) => screen.getByRole('button', { name }).click();

  await choose('sheet');
  await expect.poll(textOfCard).toContain('Last updated20 minutes agoFound inGoogle Sheets');
  await choose('file');
  await expect.poll(textOfCard).toContain('Updated byDaniel Okafor');
  await choose('chat');
  // Needs no polling: a recent chat is no document type, so the card is gone as soon as the row
  // has changed.
  expect(card.query()).toBeNull();
  await choose('query');
  await expect.poll(textOfCard).toContain('See more results');
  await expect.poll(() => onboarding.seen).toBe(3);
  await choose('sheet');
  await expect.poll(textOfCard).toContain('Google Sheets');
  // The sheet was chosen twice but is reported once, as both times its key is "p1 sheet". The chat
  // never had a card, so it is missing.
  expect(onShown.mock.calls.map(([row]) => row.uuid)).toEqual(['sheet', 'file', 'query']);
});

it.each([
  ['beside its row', { top: 200, bottom: 240 }, 1200, { left: 504, top: 200 }],
  ['above the end of the list', { top: 560, bottom: 600 }, 1200, { left: 504, top: 288 }],
  ['below the start of the list', { top: 90, bottom: 130 }, 1200, { left: 504, top: 112 }],
  ['within a narrow window', { top: 200, bottom: 240 }, 700, { left: 388, top: 200 }],
])('stands %s', (_, row, windowWidth, place) => {
  // The card is 300 by 300 and the margin 12, so tops range from 112 to 288. The row at 560 would
  // give 600 - 300 = 300, cut to 288; the row at 90 is raised to 112. In a window of 700 the left
  // edge is 700 - 300 - 12 = 388 instead of 504.
  const list = { top: 100, bottom: 600, right: 500 };
  expect(placePreview(list, row, { width: 300, height: 300 }, windowWidth)).toEqual(place);
});
