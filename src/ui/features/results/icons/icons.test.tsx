/*
 * Checks how results get their icons, at two depths. The table calls resolveResultIcon directly
 * and compares the names of the chosen icon and badge, without rendering them. The other tests
 * render: one follows a fetched preview picture into SearchResultIcon, the other reads the
 * computed colour of a logo in both themes.
 */
import { QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { expect, it } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { AppThemeProvider } from '#ui/design/theme/app-theme-provider.tsx';
import { AppearanceContext } from '#ui/design/theme/appearance.ts';
import type { ShownResult } from '../shown-result.ts';
import { sampleResults } from '../testing/sample-results.ts';
import { ConnectorIcon } from './connector-icon.tsx';
import { type IconContent, resolveResultIcon } from './resolve-result-icon.tsx';
import { SearchResultIcon } from './search-result-icon.tsx';

const samples = sampleResults();
const icon = { lightUrl: 'https://a.example/i.svg' };

/** The components that were chosen, by name. */
function chosenFor(content: IconContent | undefined, wishes = {}) {
  // Samples may be undefined, and throwing here names the cause before the resolver would trip
  // over it.
  if (!content) throw new Error('The samples have changed');
  const sizes = { size: 24, badgeSize: 12, hasThumbnail: false };
  // Spread last, the wishes of a row replace these defaults, as { hasThumbnail: true } does for
  // the picture row.
  const chosen = resolveResultIcon(content, { ...sizes, ...wishes });
  return [chosen.icon, chosen.badge].map(nameOf);
}

function nameOf(element: unknown): string {
  if (!element || typeof element !== 'object' || !('type' in element)) return 'none';
  // An element with an extension prop goes by that, or a PDF and a folder would both read as the
  // same component. An empty extension still counts, so an unknown file reads as '', while a badge
  // of false, null or undefined reads as 'none'.
  const { props, type } = element as { props: { extension?: string }; type: { name: string } };
  return props.extension === undefined ? type.name : props.extension;
}

function localFile(url: string, type: string): ShownResult {
  const recordType = { '.tag': 'vesk_desktop_local_file' };
  const desktopLocalFileMetadata = { type, itemTypes: [], pathSegments: ['code'] };
  return { uuid: '1', title: '', url, recordType, desktopLocalFileMetadata };
}

it.each<[string, IconContent | undefined, string[], object?]>([
  ['a thing of an app', samples.task, ['ResultConnectorIcon', 'none']],
  [
    'its picture',
    samples.task,
    ['ResultConnectorIcon', 'ResultConnectorIcon'],
    { hasThumbnail: true },
  ],
  ['a file in an app', samples.file, ['pdf', 'ResultConnectorIcon']],
  [
    'a Google sheet',
    { ...samples.sheet, mimeType: 'x', title: 'a.xlsx' } as ShownResult,
    ['ResultConnectorIcon', 'none'],
  ],
  ['a file of this machine', samples.localFile, ['xlsx', 'UIIcon']],
  ['a file without an ending', localFile('/code/Makefile', ''), ['', 'UIIcon']],
  ['a folder with a dot in its name', localFile('/code/v1.2', 'folder'), ['folder', 'UIIcon']],
  ['no badge', samples.localFile, ['xlsx', 'none'], { badge: false }],
  [
    'the file type before the site',
    { uuid: '1', title: '', fileTypeInfo: { icon }, brandedSiteInfo: { icon } },
    ['ResultFileTypeIcon', 'ResultConnectorIcon'],
  ],
  ['an unknown thing', { type: 'other' }, ['', 'UIIcon']],
])('shows %s', (_, content, names, wishes) => {
  expect(chosenFor(content, wishes)).toEqual(names);
});

it('a picture comes from the cloud once it is there', async () => {
  const picture = 'data:image/gif;base64,R0lGODlhAQABAAAAACw=';
  const asked: unknown[] = [];
  startTestProcess().provide('hvk-api', {
    fetchMultimediaPreview: async (...question) => {
      asked.push(question);
      return picture;
    },
  });
  const result = { ...samples.file, previewUrl: 'https://content.example/p' } as ShownResult;
  const { container } = await renderInTheme(
    <QueryClientProvider client={new QueryClient()}>
      <SearchResultIcon result={result} />
      <SearchResultIcon result={result} isTypeaheadDisplay />
    </QueryClientProvider>,
  );
  // Both icons would share one query for the same address and size, so a single question alone
  // wouldn't show that the typeahead icon held back. The count of one picture does: the sample is
  // neither picture nor film, so only the first icon fetches.
  await expect.poll(() => container.querySelectorAll(`img[src="${picture}"]`).length).toBe(1);
  expect(asked).toEqual([['https://content.example/p', false, 512]]);
});

it.each([false, true])('our own logo is seen on its ground, dark: %s', async (isDarkMode) => {
  const { container } = await renderInTheme(
    <AppearanceContext value={{ isDarkMode, hasReducedMotion: true }}>
      <AppThemeProvider>
        <ConnectorIcon connectorName="vesk_stacks" iconUrl={isDarkMode ? 'dark.svg' : undefined} />
      </AppThemeProvider>
    </AppearanceContext>,
  );
  const sign = container.querySelector('svg path');
  if (!sign) throw new Error('There is no logo');
  // A computed fill reads like "rgb(r, g, b)", so the first number is red. Above 128 the logo
  // counts as light, which is expected in dark mode only.
  const [red = 0] = getComputedStyle(sign).fill.match(/\d+/g)?.map(Number) ?? [];
  expect(red > 128).toBe(isDarkMode);
});
