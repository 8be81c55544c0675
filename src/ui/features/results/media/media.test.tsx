/*
 * Renders the transcript badge and the image card in a real theme and checks what a user would see
 * or cause. The first test gives the badge its own jotai store, clicks matches and reads back the
 * atoms that the badge wrote. The second replaces the preview fetcher and lets three cards fail or
 * succeed in different ways.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { createStore, Provider } from 'jotai';
import { expect, it, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { ImageThumbnailCard } from './image-thumbnail-card.tsx';
import { TranscriptMatchesBadge } from './transcript-matches-badge.tsx';
import { videoTranscriptAtoms } from './video-transcript-state.ts';

const main = startTestProcess();
main.provide('product-logging', { reportQepEvent: async (event) => event });

/** One pixel. */
const picture = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///ywAAAAAAQABAAACAUwAOw==';

it('a place in a film opens it there, with what was found marked', async () => {
  const store = createStore();
  const onOpen = vi.fn();
  // Out of order on purpose of the check: the second has no start time, counts as 0 and so becomes
  // "1 of 2", while the one at 65 seconds becomes "2 of 2".
  const segments = [
    { startTimeSeconds: 65, text: 'the <em>Budget</em>' },
    { text: 'a <em>budget</em>' },
  ];
  const screen = await renderInTheme(
    <Provider store={store}>
      <TranscriptMatchesBadge
        title="Kick-off"
        transcriptHighlights={{ segments }}
        onOpen={onOpen}
      />
    </Provider>,
  );
  // Reads every atom at the moment of the call, so it has to be called again after each click.
  const state = () =>
    Object.fromEntries(
      Object.entries(videoTranscriptAtoms).map(([name, atom]) => [name, store.get<unknown>(atom)]),
    );
  await screen.getByRole('button', { name: '2' }).hover();
  // "Budget" and "budget" are marked in different segments, yet one lower-case term is expected.
  await screen.getByText('1 of 2').click();
  // The film begins where it always does.
  expect(state()).toMatchObject({
    videoStartTime: 0,
    ghostSearchTerms: ['budget'],
    openWithTranscriptTab: true,
    shouldJumpToFirstMatch: true,
  });
  // Choosing a match leaves the list open, so the next can be clicked without hovering again.
  await screen.getByText('2 of 2').click();
  expect(state()).toMatchObject({ videoStartTime: 65 });
  expect(onOpen).toHaveBeenCalledTimes(2);
});

it('a picture that can’t be loaded says so', async () => {
  // Two kinds of failure: "gone" rejects the fetch, while "damaged" resolves with a data URL that
  // breaks only when the browser decodes it.
  main.provide('hvk-api', {
    fetchMultimediaPreview: async (url) => {
      if (url.endsWith('gone')) throw new Error('Not found');
      return url.endsWith('damaged') ? 'data:image/png;base64,AAAA' : picture;
    },
  });
  const screen = await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <ImageThumbnailCard previewUrl="https://a.example/gone" />
      <ImageThumbnailCard previewUrl="https://a.example/damaged" />
      <ImageThumbnailCard previewUrl="https://a.example/there" title="Buoy" overlayCount={4} />
    </QueryClientProvider>,
  );
  const errors = screen.getByText('Can’t load preview');
  // Polled, since the two failures arrive at different times.
  await expect.poll(() => errors.elements().length).toBe(2);
  await expect.element(screen.getByRole('img', { name: 'Buoy' })).toBeVisible();
  await expect.element(screen.getByText('+4')).toBeVisible();
});
