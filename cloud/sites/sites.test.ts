/*
 * Visits the sample sites over HTTP, as a browser would, on one cloud that is started before the
 * tests and closed after them. The addresses come from the same sources the application uses:
 * generated items, build settings, calendar events and a newly shared link. All tests go through
 * visit, which sends no sign-in and so sees what a stranger sees.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { helpLinks } from '#ui/features/connectors/prompts/help-links.ts';
import { connectAs } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';
import { generateItems } from '../workspace/generate-items.ts';

/**
 * Shared by all tests, so what one of them uploads is still there for those after it.
 */
let cloud: Cloud;
beforeAll(async () => {
  cloud = await startCloud();
});
afterAll(() => cloud.close());

const visit = async (url: string, language = 'en') => {
  const headers = { 'accept-language': language };
  const response = await fetch(`${cloud.origin}/sites/${url.replace('https://', '')}`, { headers });
  const html = await response.text();
  // Turns numeric references back into letters, "&#38;" into "&", so that a title can be compared
  // as it was written.
  const text = html.replace(/&#(\d+);/g, (_, code) => String.fromCharCode(Number(code)));
  return { status: response.status, text };
};

it('has a page for everything that can be found in the workspace', async () => {
  // Keeps one item, the last, for each pair of kind and MIME type. That covers each sort of page
  // without visiting every item.
  const kinds = new Map(generateItems(new Date()).map((item) => [item.kind + item.mimeType, item]));
  for (const { url, title, mimeType = '' } of kinds.values()) {
    const { text } = await visit(url);
    expect(text).toContain(title);
    // Pictures and recordings must be embedded, because the policy of the page lets them load from
    // "data:" addresses only.
    const [, media] = /^(image|audio)\//.exec(mimeType) ?? [];
    if (media) expect(text).toContain(`src="data:${media}/`);
  }
  expect((await visit('https://drive.example/nothing')).status).toBe(404);
});

it('has something to read wherever the application leads for help, in the reader’s language', async () => {
  const { helpArticlesUrl, ...others } = buildSettings;
  const places = [
    ...Object.values(helpLinks).filter((url) => url.startsWith(helpArticlesUrl)),
    ...['share-stacks', 'stacks', 'answers', 'ai-and-your-data'].map(
      (name) => `${helpArticlesUrl}/${name}`,
    ),
    ...[others.accountUrl, others.servicesAgreementUrl, others.usageLimitsUrl],
    ...[others.chromeStoreUrl, others.desktopDownloadUrl, others.successorDesktopUrl],
  ];
  for (const url of places) {
    const titles = [];
    for (const language of ['en-US', 'fr-CA,fr;q=0.9', 'ja']) {
      const { status, text } = await visit(url, language);
      // The address stands on both sides so that a failure tells which page it was.
      expect({ url, status }).toEqual({ url, status: 200 });
      titles.push(/<h1>.+<\/h1>/.exec(text)?.[0]);
    }
    // Three different headings show that each language got its own text and none fell back to
    // another.
    expect(new Set(titles).size).toBe(3);
  }
});

it('shows meetings of the user’s calendar', async () => {
  const client = await connectAs(cloud);
  const day = 24 * 60 * 60_000;
  const { result } = await client.callRoute('nzqGetCalendarEvents', {
    start_datetime: new Date().toISOString(),
    end_datetime: new Date(Date.now() + 7 * day).toISOString(),
    include_ongoing: true,
    include_all_day: true,
    user_time_zone: 'UTC',
  });
  for (const { url = '', title = '' } of result.events ?? []) {
    // The heading tags make sure that the title is the heading of the meeting's own page and not a
    // mention elsewhere.
    expect((await visit(url)).text).toContain(`<h1>${title}</h1>`);
  }
});

it('shows no more of what a user has written than its name', async () => {
  const client = await connectAs(cloud);
  const path = '/Projects/Atlas pricing/Secret.md';
  const mode = { '.tag': 'overwrite' } as const;
  await client.callRoute('filesUpload', { path, contents: 'Our secret', mode });
  const { result } = await client.callRoute('sharingCreateSharedLinkWithSettings', { path });
  // Status 200 shows that the link does lead to a page, so the missing text is not merely the
  // result of a 404.
  expect(await visit(result.url ?? '')).toMatchObject({
    status: 200,
    text: expect.not.stringContaining('Our secret'),
  });
});
