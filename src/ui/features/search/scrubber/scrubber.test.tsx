/*
 * Checks the path from the text of a frame list to a drawn tile, and the hook that asks where
 * those lists are. The hook runs against a stubbed API and a real query client, so both its own
 * memory of asked films and the query cache take part. The steps of the last test build on each
 * other: a failure, a retry with a longer list, a repeat, and a second visit.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, it, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import { parseScrubberVtt } from '#runtime/text/parse-scrubber-vtt.ts';
import type { PageResult } from '../driver/page-result.ts';
import { scrubberTileStyle } from './scrubber-tile.tsx';
import { useScrubberThumbs } from './use-scrubber-thumbs.ts';

it('reads frames with and without a place on a sheet', () => {
  const text = [
    'WEBVTT',
    '',
    'NOTE made by hand',
    '',
    'first',
    '00:00.000 --> 00:05.000',
    'https://pictures.example/1.png#xywh=248,0,248,140',
    '',
    '01:00:05.500 --> 01:00:10.000 align:start',
    'https://pictures.example/2.png',
    '',
    '01:00:10.000 --> 01:00:15.000',
  ].join('\r\n');
  expect(parseScrubberVtt(text)).toEqual([
    {
      startTime: 0,
      endTime: 5,
      url: 'https://pictures.example/1.png',
      crop: { x: 248, y: 0, width: 248, height: 140 },
    },
    { startTime: 3605.5, endTime: 3610, url: 'https://pictures.example/2.png' },
  ]);
  // The tile is 36 wide and the frame 248, so the scale is about 0.145, and 140 high becomes about
  // 20.3.
  expect(scrubberTileStyle({ x: 248, y: 0, width: 248, height: 140 }).imgStyle).toMatchObject({
    objectPosition: '-248px -0px',
    transform: `scale(${36 / 248})`,
  });
});

const film = (name: string): PageResult => ({
  uuid: name,
  title: name,
  url: `https://films.example/${name}`,
  fileTypeInfo: { id: 'video' },
});

it('asks about each film once, and again after a failure with the next list', async () => {
  const callApiV2 = vi.fn(async (_route: string, { files }: { files: { url: string }[] }) => ({
    results: files.map(({ url }) => ({
      preview: { content: { '.tag': 'video', thumb_scrubber_vtt_url: `${url}.vtt` } },
    })),
  }));
  startTestProcess().provide('hvk-api', { callApiV2: callApiV2 as never });
  const client = new QueryClient();
  const render = (initialProps: readonly PageResult[]) =>
    renderHook((results: readonly PageResult[] = []) => useScrubberThumbs(results), {
      initialProps,
      wrapper: ({ children }) => (
        <QueryClientProvider client={client}>{children}</QueryClientProvider>
      ),
    });
  // Only the first call fails; later ones fall back to the implementation above.
  callApiV2.mockRejectedValueOnce(new Error('offline'));
  const { result, rerender, unmount } = await render([film('a')]);
  // The failure has to arrive before the list changes: while the question is open, a counts as
  // asked and would be left out of the next one.
  await expect
    .poll(() => client.getQueryState(['scrubberThumbs', film('a').url])?.status)
    .toBe('error');
  await rerender([film('b'), film('a')]);
  await expect.poll(() => Object.keys(result.current).length).toBe(2);
  await rerender([film('a'), film('b')]);
  // Films are told apart by the last letter of their address, which is their name here.
  const questions = () =>
    callApiV2.mock.calls.map(([, { files }]) => files.map(({ url }) => url.at(-1)).join());
  // The list came as b, a but is sorted before asking, and the third list brought nothing new.
  expect(questions()).toEqual(['a', 'a,b']);

  // The next visit finds the answer in the cache.
  await unmount();
  // A new mount has forgotten what was asked, so only the equal query key, built from the sorted
  // addresses, prevents a third call.
  const again = await render([film('a'), film('b')]);
  await expect.poll(() => Object.keys(again.result.current).length).toBe(2);
  expect(questions()).toHaveLength(2);
});
