/*
 * Tests the mappers of hits, recommendations and sources on small records. One complete hit serves
 * as the base, and each case overrides the fields that it is about, so a null result can be traced
 * to that change. Besides names and defaults, the cases cover what is dropped, how titles and
 * channels are signed, and that a hit can't pass itself off as a local file.
 */
import { expect, test } from 'vitest';
import type { SearchHit, TypeaheadRecommendation } from '#api/records/search-hit.ts';
import { isOnThisMachine } from '#typeahead/is-on-this-machine.ts';
import type { FoundDocument } from '#typeahead/model.ts';
import { mapConnectorInfo } from './map-connector-info.ts';
import { mapTypeaheadRecommendation } from './map-recommendation.ts';
import { mapSearchResult } from './map-search-result.ts';

const connector = (connector_name: string) => ({
  connector_id: 'c1',
  connector_name,
  connector_type: { '.tag': connector_name },
});

/**
 * The base has what mapSearchResult demands: id, title, type and a complete source. The given
 * fields are spread last, so an explicit undefined also removes a value.
 */
const hit = (fields: SearchHit = {}): SearchHit => ({
  uuid: 'u1',
  title: 'Budget',
  record_type: { '.tag': 'document' },
  connector_info: connector('google'),
  ...fields,
});

const map = (fields?: SearchHit) => mapSearchResult(hit(fields), 'search-1', 'trace-1');

test('fields have our names and their defaults, also deep inside', () => {
  // A time of 0 comes out as null, and the status is taken from normalized_status because the hit
  // has no status. The related document without an id and url is dropped; the other stays although
  // it has no source.
  expect(
    map({
      provider_updated_at_ms: 0,
      normalized_status: 'open',
      sender: { display_name: 'Maya' },
      file_type_info: { id: 'pdf', icon: { light_png_url: 'l.png' } },
      related_documents: [
        { title: 'Plan', uuid: 'u2', url: 'https://x.example' },
        { title: 'No id' },
      ],
    }),
  ).toMatchObject({
    searchRequestId: 'search-1',
    analyticsTraceId: 'trace-1',
    providerUpdateAtMs: null,
    relevanceScore: 0,
    attachments: [],
    status: 'open',
    sender: { displayName: 'Maya' },
    fileTypeInfo: { id: 'pdf', icon: { lightPngUrl: 'l.png' } },
    relatedDocuments: [{ uuid: 'u2', connectorInfo: null }],
    videoSummary: null,
  });
});

// Each case spoils one demand and leaves the rest intact. The source keeps its id but lacks name
// and type, which is enough to refuse it.
test.each<[string, SearchHit]>([
  ['id', { uuid: '' }],
  ['source', { connector_info: { connector_id: 'c1' } }],
  ['type', { record_type: undefined }],
  ['title', { title: '' }],
])('a hit without %s is dropped', (_, fields) => {
  expect(map(fields)).toBeNull();
});

test('the cloud can call a hit a file of this machine, but not make it one', () => {
  const claim = { type: 'script', itemTypes: [], pathSegments: ['tmp'] };
  // The claim is made in both spellings, so the test would notice a field copied as it is as well
  // as one whose name was converted.
  const claims = { desktopLocalFileMetadata: claim, desktop_local_file_metadata: claim };
  const application = { desktopApplicationMetadata: claim, desktop_application_metadata: claim };
  const fields = { url: '/tmp/run.sh', record_type: { '.tag': 'vesk_desktop_local_file' } };
  const forged: SearchHit = { ...fields, ...claims, ...application };
  expect(isOnThisMachine({ ...map(forged) })).toBe(false);
  // Recommendations have a mapper of their own, so the same forged fields are tried there too.
  const recommended = mapTypeaheadRecommendation(hit(forged), 'r1', 'test');
  const document: Partial<FoundDocument> = { ...recommended, logicalType: undefined };
  expect(isOnThisMachine(document)).toBe(false);
});

const slack = connector('slack');
const open = { name: 'general', type: { '.tag': 'channel_type_public' } } as const;

// Title and channel name are signed by separate rules, so each case states both. A Slack channel
// gets '#general' as title and '# general' as name, while a Teams channel gets the sign in its
// title alone. The direct message is no channel by its logical type, so its title stays as it is.
test.each<[string, SearchHit, { title: string; channel: string }]>([
  [
    'a channel',
    { title: 'general', logical_type: 'channel', connector_info: slack, channel: open },
    { title: '#general', channel: '# general' },
  ],
  [
    'a channel without title',
    { title: '', logical_type: 'channel', connector_info: slack, channel: open },
    { title: '#general', channel: '# general' },
  ],
  [
    'a direct message',
    { connector_info: slack, channel: { name: 'maya', type: { '.tag': 'channel_type_dm' } } },
    { title: 'Budget', channel: 'maya' },
  ],
  [
    'a channel of Teams',
    { logical_type: 'channel', connector_info: connector('custom.teams'), channel: open },
    { title: '#Budget', channel: 'general' },
  ],
  [
    'a channel of another app',
    { logical_type: 'channel', channel: open },
    { title: 'Budget', channel: 'general' },
  ],
])('%s has the signs that its app gives it', (_, fields, { title, channel }) => {
  expect(map(fields)).toMatchObject({ title, channel: { name: channel } });
});

test('fields of Salesforce are read from the text that was found', () => {
  // The second text, 'more', has no labels and shows that further highlights stay in place.
  const mapText = (text: string) =>
    map({
      connector_info: connector('salesforce'),
      highlights: { body: { text: [text, 'more'] } },
    });

  // The description stays as the highlight with its marks, and the labelled values move to the
  // extra data. The amount becomes the number 1200.5, while the date remains text.
  expect(
    mapText(
      'Description: Renewal for <em>Brightwater</em>\nStageName: Closed Won Amount: 1200.50 CloseDate: 2026-03-31',
    ),
  ).toMatchObject({
    title: 'Budget',
    highlights: { body: { text: ['Renewal for <em>Brightwater</em>', 'more'] } },
    fileTypeExtraData: {
      salesforce: { amount: 1200.5, closeDate: '2026-03-31', stageName: 'Closed Won' },
    },
  });
  // A subject is joined to the title without its marks. As the text has no stage, amount or close
  // date, the extra data must be absent, not merely empty.
  const withSubject = mapText('Subject: <em>Invoice</em> is late');
  expect(withSubject?.title).toBe('Budget Invoice is late');
  expect(withSubject).not.toHaveProperty('fileTypeExtraData');
});

test('a source needs an id, a name and a type', () => {
  // An empty display name is no reason to refuse, since it isn't part of the identity.
  expect(mapConnectorInfo({ ...slack, display_name: '' })).toMatchObject({ displayName: '' });
  const unnamed = { ...slack, connector_name: '' };
  expect(mapConnectorInfo(unnamed)).toBeNull();
  expect(mapConnectorInfo(unnamed, true)).toMatchObject({ connectorName: '' });
});

test('counts of a recommendation are there whole or not at all', () => {
  // These counts lack last_30d on purpose: they are whole for clicks but not for browser views.
  // The 0 for the last hour must survive as a count.
  const counts = { last_1h: 0, last_4h: 1, last_8h: 2, last_1d: 3, last_3d: 4, last_7d: 5 };
  const mapIt = (fields: TypeaheadRecommendation) =>
    mapTypeaheadRecommendation({ ...hit(), url: 'https://x.example', ...fields }, 'r1', 'test');
  expect(mapIt({ clicks: counts, browser_views: counts })).toMatchObject({
    clicks: { last1h: 0, last7d: 5 },
    browserViewsHistory: null,
  });
  // A single missing period is enough to lose all clicks, but the recommendation itself remains.
  expect(mapIt({ clicks: { ...counts, last_8h: undefined } })?.clicks).toBeNull();
  const highlights = { body: { text: ['See you at noon'] } };
  const message = { connector_info: slack, channel: open, highlights };
  expect(mapIt(message)).toMatchObject({ highlights, channel: { name: '# general' } });
  // The same hit without a url would pass as a search result, but not as a recommendation.
  expect(mapIt({ url: '' })).toBeNull();
});
