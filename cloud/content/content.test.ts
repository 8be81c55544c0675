/*
 * Starts a whole cloud and asks it over HTTP, as a signed-in application would. One cloud and one
 * client serve all tests, and many expected titles and counts come from the sample workspace, so a
 * change to the sample can break them. Some tests write: one replaces the contents of a sample
 * file and another creates a stack, so a new test has to reckon with what they leave behind.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { RouteClient } from '#api/route-client.ts';
import { signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

let cloud: Cloud;
let client: RouteClient;
let accessToken: string;

beforeAll(async () => {
  cloud = await startCloud();
  ({ accessToken } = await signIn(cloud, 'maya.lindqvist@brightwater.example'));
  client = new RouteClient({ accessToken, clientId: 'vesk-desktop', domain: cloud.origin });
});
afterAll(() => cloud.close());

/**
 * Returns the query that was really run beside the titles, so that a test can see a spelling
 * correction.
 */
async function search(query_text: string, filter?: { '.tag': string } & Record<string, unknown>) {
  const filters = filter ? [{ filter }] : [];
  const { result } = await client.callRoute('nzqSearch', { query_text, filters });
  const titles = (result.results ?? []).map(({ query_result }) => query_result?.title);
  return { titles, executed: result.query_annotation?.executed_query };
}

it('finds by words, beginnings, people and with a typing error, and nothing else than asked', async () => {
  expect((await search('tidewatch plan')).titles[0]).toBe('Tidewatch dashboard: plan');
  expect((await search('salin')).titles).toContain('Harbor Buoy 2: plan');
  expect((await search('novakova')).titles.length).toBeGreaterThan(0);
  expect(await search('certifcation')).toMatchObject({ executed: 'certification' });
  // Quote marks, NEAR, OR and the star are operators in SQLite's full-text queries. Typed by a
  // user they must neither make the search fail nor hide what "plan" finds.
  expect((await search('"NEAR( OR * plan')).titles.length).toBeGreaterThan(0);

  const images = await search('progress', { '.tag': 'file_type_filter', file_type: 'image' });
  expect(new Set(images.titles)).toEqual(new Set(['Progress.png']));
  const channels = await search('', { '.tag': 'file_type_filter', file_type: 'channel' });
  expect(channels.titles).toHaveLength(8);
  const past = { '.tag': 'time_range_filter', end_datetime: '2020-01-01T00:00:00Z' };
  expect((await search('plan', past)).titles).toEqual([]);
});

it('lists a folder whole, however much is newer than its files', async () => {
  const { result } = await client.callRoute('nzqSearch', {
    query_text: '',
    filter_tree: {
      filter_v2: {
        '.tag': 'terms_filter',
        field: { '.tag': 'terms_filter_field_fully_qualified_folder_path' },
        values: ['/Projects/Pine Street office'],
      },
    },
  });
  // Holds only because the search cuts its results after picking the folder, not before.
  expect(result.results).toHaveLength(4);
});

it('has meetings this week', async () => {
  const now = Date.now();
  const week = 7 * 24 * 60 * 60_000;
  const { result } = await client.callRoute('nzqGetCalendarEvents', {
    start_datetime: new Date(now - week).toISOString(),
    end_datetime: new Date(now + week).toISOString(),
    include_ongoing: true,
    include_all_day: true,
    user_time_zone: 'UTC',
  });
  // The window moves with the clock, so which meetings fall into it depends on when the test runs.
  // That is why only a lower bound is checked.
  expect(result.events?.length).toBeGreaterThan(4);
});

it('keeps the states of a file, and refuses to overwrite what somebody else has changed', async () => {
  const path = '/Projects/Tidewatch dashboard/Decisions.md';
  const { result: first } = await client.callRoute('filesGetMetadata', { path });
  const rev = first.rev ?? '';
  // Both uploads name the revision read at the start. The first makes a newer one, so the second
  // is out of date and must be refused.
  const upload = (contents: string) =>
    client.callRoute('filesUpload', { path, contents, mode: { '.tag': 'update', update: rev } });
  await upload('Nothing is decided.');
  await expect(upload('Everything is decided.')).rejects.toThrow();

  const read = async (name: string) => {
    const { result } = await client.callRoute('filesDownload', { path: name });
    return result.fileBlob?.text();
  };
  // The refused upload has left nothing behind, and the state before the first one can still be
  // read by its revision.
  expect(await read(path)).toBe('Nothing is decided.');
  expect(await read(`rev:${rev}`)).toContain('The map leaves the start page');
  const { result } = await client.callRoute('filesListFolder', { path: '/Projects' });
  // Eight folders and no loose file: what lies further down shows up only as the folder that holds
  // it.
  expect(result.entries?.map((entry) => entry['.tag'])).toEqual(Array(8).fill('folder'));
});

it('shows images of the workspace to those who are signed in', async () => {
  const address = `${cloud.origin}/previews/tidewatch-file-3`;
  expect((await fetch(address)).status).toBe(401);
  const image = await fetch(address, { headers: { authorization: `Bearer ${accessToken}` } });
  expect(image.headers.get('content-type')).toBe('image/png');
  expect(JSON.parse(image.headers.get('x-havlund-metadata') ?? '')).toMatchObject({
    name: 'Progress.png',
  });
});

it('collects links in stacks', async () => {
  const { result } = await client.callRoute('stacksCreateStack', { stack_data: { name: 'Mine' } });
  const id = result.stack?.namespace_id ?? '';
  const data = { url: 'https://example.com', metadata_title: 'Example' };
  await client.callRoute('stacksCreateNativeStackItem', { parent_ns_id: id, filename: 'a', data });
  const { result: items } = await client.callRoute('stacksListStackItems', { namespace_id: id });
  // The title from the metadata comes back as the item's name, not the filename "a".
  expect(items.items).toMatchObject([{ name: 'Example', url: 'https://example.com' }]);
  const { result: list } = await client.callRoute('stacksListStacks', {});
  expect(list.stacks?.[0]).toMatchObject({
    stack_data: { name: 'Mine' },
    item_count: { count: 1 },
  });
});
