/*
 * Checks search from the outside, through a client of a running cloud, and in two cases directly
 * on a Workspace with its own store. The cloud is started once and shared, so files that one test
 * moves or uploads are seen by those after it. Most tests go through the search helper, which
 * flattens the answer into hits, titles, media and annotation. Expected titles, people and counts
 * come from the generated sample workspace, and change with it.
 */
import { createCanvas, loadImage } from '@napi-rs/canvas';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { SearchHitFilter } from '#api/records/search-hit.ts';
import type { RouteClient } from '#api/route-client.ts';
import type { SearchRequest } from '#api/routes/search.ts';
import { connectAs, signIn } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';
import { Store } from '../store/store.ts';
import { projects } from '../workspace/projects.ts';
import { Workspace } from '../workspace/workspace.ts';

type Filter = SearchHitFilter['filter'];

let cloud: Cloud;
let client: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  client = await connectAs(cloud);
});
afterAll(() => cloud.close());

/**
 * Takes bare filters and wraps them as the route wants them. Fields in more are spread last, so
 * they win over the text and filters given before.
 */
async function search(
  query_text: string,
  filters: Filter[] = [],
  more: Partial<SearchRequest> = {},
) {
  const { result } = await client.callRoute('nzqSearch', {
    query_text,
    filters: filters.map((filter) => ({ filter })),
    ...more,
  });
  // Entries without a query_result drop out here, so a count of hits can be lower than that of
  // results.
  const hits = (result.results ?? []).flatMap(({ query_result }) => query_result ?? []);
  const media = result.additional_blocks?.flatMap(({ results = [] }) => results) ?? [];
  return {
    hits,
    titles: hits.map(({ title }) => title),
    media: media.flatMap(({ query_result }) => query_result ?? []),
    annotation: result.query_annotation,
  };
}

const ofType = (file_type: string) => ({ '.tag': 'file_type_filter', file_type });
const ofApp = (connector_id: string) => ({ '.tag': 'connector_filter', connector_id });

it('takes a whole pasted text for its first words', async () => {
  const { titles, annotation } = await search('The plan of Tidewatch, as agreed. '.repeat(5000));
  expect(titles).toContain('Tidewatch dashboard: plan');
  // The sentence has 34 characters with its last space, and 5,000 of them make 170,000: the query
  // is told back neither trimmed nor shortened.
  expect(annotation?.executed_query).toHaveLength(170_000);
});

it('finds by words, beginnings, people and with a typing error', async () => {
  expect((await search('tidewatch plan')).titles[0]).toBe('Tidewatch dashboard: plan');
  // Only the beginning of a word is typed here.
  expect((await search('salin')).titles).toContain('Harbor Buoy 2: plan');
  expect((await search('novakova')).titles.length).toBeGreaterThan(0);
  expect((await search('certifcation')).annotation).toMatchObject({
    executed_query: 'certification',
    token_annotations: [{ token: 'certification', original_token: 'certifcation' }],
  });
  expect((await search('budgte')).annotation).toMatchObject({ executed_query: 'budget' });
  // Words of another language are no errors.
  expect((await search('reunion procès')).annotation).toMatchObject({
    executed_query: 'reunion procès',
  });
  // An open quotation mark, a bracket and words that are operators in full text search must count
  // as plain text and not make the query fail.
  expect((await search('"NEAR( OR * plan')).titles.length).toBeGreaterThan(0);
});

it('finds phrases only as they stand', async () => {
  expect((await search('"company budget" plan')).titles).toContain('Company budget: plan');
  // Both words stand in that title, but not side by side, so the phrase must not match it.
  expect((await search('"company plan"')).titles).not.toContain('Company budget: plan');
});

it('puts what is called like the query first', async () => {
  // A store of its own gives access to the whole list of titles and leaves the shared cloud alone.
  const store = new Store();
  const workspace = new Workspace(store);
  workspace.prepare(new Date());
  const titles = new Set(workspace.list({ limit: 1000 }).map(({ title }) => title));
  // Collects the titles that do not come first when searched for, so that a failure names them.
  // Titles are compared, not ids, because several items may have the same one.
  const lower = [...titles].filter((title) => {
    return workspace.search(title, { limit: 50 })[0]?.item.title !== title;
  });
  // Without enough titles, the empty list below would prove nothing.
  expect(titles.size).toBeGreaterThan(100);
  expect(lower).toEqual([]);
  store.close();
});

it.each([
  'document',
  'image',
  'stack',
  'email',
  'messages',
  'folder',
  'presentation',
  'spreadsheet',
  'pdf',
  'video',
  'audio',
  'event',
  'channel',
])('has %s among its types, with and without words', async (type) => {
  for (const query of ['', 'tidewatch']) {
    const { hits } = await search(query, [ofType(type)]);
    expect(hits.length).toBeGreaterThan(0);
    // The set has one member only if no hit of another type slipped in.
    expect(new Set(hits.map(({ file_type_info }) => file_type_info?.id))).toEqual(new Set([type]));
  }
});

it('widens by filters of one kind and narrows by others', async () => {
  // Two app filters let in either app, and the type then narrows them to messages. Of the two apps
  // only Slack has any, so Gmail disappears from the result.
  const { hits } = await search('', [ofApp('slack'), ofApp('gmail'), ofType('messages')]);
  expect(new Set(hits.map(({ connector_info }) => connector_info?.connector_id))).toEqual(
    new Set(['slack']),
  );
  // The channel is given with its sign, as people write it, and is still found under its plain
  // name.
  const inChannel = { '.tag': 'channel_filter', channel_name: '# tidewatch' };
  const from = { '.tag': 'person_filter', email: 'haruka.ishida@brightwater.example' };
  const messages = await search('', [inChannel, from]);
  expect(messages.hits.length).toBeGreaterThan(0);
  for (const { channel, creator } of messages.hits) {
    expect([channel?.name, creator?.email]).toEqual(['tidewatch', from.email]);
  }
  const ofSomebodyCalled = { '.tag': 'person_filter', names: ['haru'] };
  // The beginning of a first name selects the same messages, in the same order, as the full
  // address did.
  expect((await search('', [inChannel, ofSomebodyCalled])).titles).toEqual(messages.titles);
  const past = { '.tag': 'time_range_filter', end_datetime: '2020-01-01T00:00:00Z' };
  expect((await search('plan', [past])).titles).toEqual([]);
});

it('understands what kind of thing is meant', async () => {
  const { hits, annotation } = await search('slides about atlas');
  // "slides" became a filter and need not stand in the text, so the words left over find exactly
  // one item.
  expect(hits.map(({ title }) => title)).toEqual([expect.stringContaining('kickoff')]);
  expect(annotation?.detected_filters).toMatchObject([{ filter_value: 'presentation' }]);
});

it('understands where, by whom and when', async () => {
  const { hits, annotation } = await search('slack messages from Kenji since last month');
  // The order is that of understandQuery, which lists type, app, person and period, and not that
  // of the words in the query.
  expect(annotation?.detected_filters).toMatchObject(
    ['messages', 'slack', 'Kenji Mori', 'since last month'].map((filter_value) => ({
      filter_value,
    })),
  );
  // There are hits to go through: filters are reported as detected only if the search with them
  // found something.
  for (const { creator, connector_info: app } of hits) {
    expect([creator?.display_name, app?.connector_id]).toEqual(['Kenji Mori', 'slack']);
  }
  // Words that only look like a filter find what they stand in.
  expect((await search('budget')).annotation?.detected_filters).toEqual([]);
});

it('narrows the pictures beside the results as these', async () => {
  const search_vertical = { '.tag': 'block_ranking' };
  // The names of those who made the pictures and films beside the results, each once.
  const painters = async (query: string) => {
    const { media } = await search(query, [], { search_vertical });
    return new Set(media.map(({ creator }) => creator?.display_name));
  };
  const [one, other] = await painters('progress');
  // With a single creator, narrowing to one person would change nothing and the next check would
  // pass for no reason.
  expect(other).toBeDefined();
  expect([...(await painters(`progress from ${one}`))]).toEqual([one]);
  // Slides are neither pictures nor films, so the block stays empty instead of showing media that
  // only share the words.
  expect(await painters('slides about atlas')).toEqual(new Set());
});

it('lists a folder whole, however much is newer than its files', async () => {
  const { titles } = await search('', [], {
    filter_tree: {
      filter_v2: {
        '.tag': 'terms_filter',
        field: { '.tag': 'terms_filter_field_fully_qualified_folder_path' },
        values: ['/Projects/Pine Street office'],
      },
    },
  });
  // The number of files in that folder. The folder has to be applied before the limit, or newer
  // items elsewhere would push some of them out.
  expect(titles).toHaveLength(7);
});

it('finds files as they are now', async () => {
  const move = (from_path: string, to_path: string) =>
    client.callRoute('filesMove', { from_path, to_path });
  const upload = (contents: string, mode: string) =>
    client.callRoute('filesUpload', {
      path: '/Plans/Regatta.md',
      contents: Buffer.from(contents),
      mode: { '.tag': mode } as never,
    });
  await upload('Twelve kayaks', 'add');
  expect((await search('kayaks')).titles).toEqual(['Regatta.md']);
  // The same path with other words: the old text must leave the index. The query is in quotes so
  // that just this word counts and nothing similar.
  await upload('Twelve canoes', 'overwrite');
  expect((await search('"kayaks"')).titles).toEqual([]);

  // One comes to the place of another, and both keep what is known of them.
  const folder = '/Projects/Company budget';
  // The order matters: the first move frees the name that the second one takes.
  await move(`${folder}/Voice note.wav`, `${folder}/Spoken.wav`);
  await move(`${folder}/Site photo.png`, `${folder}/Voice note.wav`);
  const [spoken] = (await search('budget spoken', [ofType('audio')])).hits;
  expect(spoken?.title).toBe('Spoken.wav');
  // Another name is no news.
  expect(spoken?.updated_at_ms).toBeLessThan(Date.now() - 24 * 60 * 60_000);

  // Deleting the folder must also remove the file in it from search.
  await client.callRoute('filesDelete', { path: '/Plans' });
  expect((await search('"canoes"')).titles).toEqual([]);
});

it('finds what was said in a recording, and where', async () => {
  const { hits } = await search('alarm history', [ofType('video')]);
  const { segments = [] } = hits[0]?.transcript_highlights ?? {};
  // Both words are marked one by one, even side by side.
  expect(segments[0]?.text).toContain('<em>alarm</em> <em>history</em>');
  const { result } = await client.callRoute('nzqGetTranscript', {
    entity_uuid: hits[0]?.uuid ?? '',
  });
  // The start of the highlighted segment must be one of the full transcript, so that a client can
  // jump to it.
  expect(result.segments?.map(({ start_time_seconds }) => start_time_seconds)).toContain(
    segments[0]?.start_time_seconds,
  );
});

it('finds pictures like another one', async () => {
  const [photo] = (await search('site photo', [ofType('image')])).hits;
  // The preview is served only with a token, so it is fetched with one.
  const image = await fetch(photo?.preview_url ?? '', {
    headers: { authorization: await authorization() },
  });
  // As cameras write it.
  const seen = await loadImage(Buffer.from(await image.arrayBuffer()));
  // Drawn anew and saved as JPEG, the picture has other bytes than the original. It can be found
  // only by how it looks.
  const canvas = createCanvas(seen.width, seen.height);
  canvas.getContext('2d').drawImage(seen, 0, 0);
  const image_data = new Uint8Array(await canvas.encode('jpeg'));
  const { result } = await client.callRoute('nzqUploadQueryImage', { image_data });
  const { hits } = await search('', [ofType('image')], { query_image_id: result.query_image_id });
  expect(hits[0]?.uuid).toBe(photo?.uuid);
  const similar = await search('', [ofType('image')], { query_image_id: photo?.uuid });
  expect(similar.titles[0]).toBe('Site photo.png');
  // A search that starts from an item leaves that item out, while an uploaded copy, as above,
  // finds the original first.
  expect(similar.hits.map(({ uuid }) => uuid)).not.toContain(photo?.uuid);
  // Filters hold for likeness, too: nothing in the workspace is that old.
  const past = { '.tag': 'time_range_filter', end_datetime: '2020-01-01T00:00:00Z' };
  expect((await search('', [past], { query_image_id: photo?.uuid })).titles).toEqual([]);
});

it('recommends with all counts that a score needs', async () => {
  const { result } = await client.callRoute('nzqTypeaheadRecommendations', {});
  const counts = { last_1h: 0, last_4h: 0, last_8h: 0, last_1d: 0, last_3d: 0, last_7d: 0 };
  // Key lists are compared with their order, so all six spans must be there, from the shortest to
  // the longest.
  expect(Object.keys(result.results?.[0]?.clicks ?? {})).toEqual(Object.keys(counts));
  expect(result.results?.[0]?.clicks?.last_7d).toBeGreaterThan(0);
});

it('answers within 20 ms among 20,000 items, whatever it is asked', () => {
  const store = new Store();
  const workspace = new Workspace(store);
  workspace.prepare(new Date(), 20_000);
  const filters: Filter[] = [
    ofType('presentation'),
    ofApp('notion'),
    { '.tag': 'channel_filter', channel_name: 'tidewatch' },
    { '.tag': 'person_filter', email: 'haruka.ishida@brightwater.example' },
    { '.tag': 'time_range_filter', end_datetime: '2020-01-01T00:00:00Z' },
  ];
  // The first choice is no filter at all, then each filter alone. With five queries that makes 30
  // cases, of 12 runs each.
  const choices = [[], ...filters.map((filter) => [{ filter }])];
  const slow = ['', 'a', 'plan', 'weeks ago', 'the week maya'].flatMap((query) =>
    choices.flatMap((choice) => {
      // The fastest of many, by the processor's time: other programs only ever add to it.
      const times = Array.from({ length: 12 }, () => {
        const start = process.threadCpuUsage();
        workspace.search(query, { filters: choice, limit: 50 });
        const { user, system } = process.threadCpuUsage(start);
        // The usage comes in microseconds; divided by 1000 it is in milliseconds, like the limit
        // of 20.
        return (user + system) / 1000;
      });
      const time = Math.min(...times);
      // Only cases over the limit leave a record, so a failure shows the query, the filter and the
      // time.
      return time > 20 ? [{ query, filter: choice[0]?.filter['.tag'], time }] : [];
    }),
  );
  expect(slow).toEqual([]);
  // Filters come before the limit: what is rare is found below thousands of others.
  const rare = { filters: [{ filter: ofType('presentation') }], limit: 50 };
  expect(workspace.search('plan', rare).length).toBeGreaterThan(0);
  // Each project has one presentation, so the list must hold as many as there are projects.
  expect(workspace.list(rare)).toHaveLength(projects.length);
  store.close();
});

async function authorization(): Promise<string> {
  // Signs in anew for a token, as the client made at the start does not hand out its own here.
  return `Bearer ${(await signIn(cloud)).accessToken}`;
}
