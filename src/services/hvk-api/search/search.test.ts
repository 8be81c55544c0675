import { expect, test, vi } from 'vitest';
import type { SearchAnswer, SearchRequest } from '#api/routes/search.ts';
import type { CloudPart } from '#cloud/cloud-part.ts';
import type { SearchFilter } from '../contract.ts';
import { startApi } from '../testing/start-api.ts';

vi.setConfig({ testTimeout: 60_000 });

const document = (uuid: string, fields = {}) => ({
  relevance_score: 0.5,
  query_result: {
    '.tag': 'search_result' as const,
    uuid,
    title: `Title of ${uuid}`,
    record_type: { '.tag': 'document' },
    connector_info: {
      connector_id: 'c1',
      connector_name: 'google',
      connector_type: { '.tag': 'google' },
    },
    ...fields,
  },
});

function searchCloud(answer: Partial<SearchAnswer>) {
  const requests: SearchRequest[] = [];
  const part: CloudPart = {
    routes: {
      nzqSearch(request) {
        requests.push(request);
        return answer;
      },
      nzqUpstream: () => ({
        results: ['a', 'b', 'c'].map((uuid) => document(uuid)),
        upstream_scores: { a: 0, b: Number.NaN },
      }),
    },
  };
  return { requests, parts: [part] };
}

const image: SearchFilter = { id: 'image', type: 'contentType', parameters: { key: 'image' } };

test('a search brings documents, media and what it made of the query', async () => {
  const { requests, parts } = searchCloud({
    results: [document('a'), { query_result: undefined }, document('b', { title: '' })],
    additional_blocks: [{ search_vertical: { '.tag': 'multimedia' }, results: [document('m')] }],
    search_request_id: 'search-1',
    query_annotation: {
      original_query: 'bugdet',
      executed_query: 'budget',
      detected_filters: [{ nlp_filter_type: { '.tag': 'person' }, filter_value: 'maya' }, {}],
    },
  });
  await using run = await startApi({ parts });
  const remembered: unknown[] = [];
  run.main.provide('relevance-snapshot', {
    cacheLastSearchRequestArguments: async (argument) => void remembered.push(argument),
    cacheLastSearchRequestId: async (id) => void remembered.push(id),
  });

  const found = await run.api.fetchSearchResults(
    'bugdet',
    [image],
    ...([false, false, true, false, false, 'pixels', undefined, 'Text'] as const),
  );

  expect(found).toMatchObject({
    results: [{ uuid: 'a', searchRequestId: 'search-1', relevanceScore: 0.5 }],
    blockRankedResults: [{ uuid: 'm' }],
    annotations: {
      correctedQuery: 'budget',
      tokens: [],
      detectedFilters: [{ filterType: 'person', filterValue: 'maya', originalQueryTerm: '' }],
    },
  });
  expect(found.results).toHaveLength(1);
  expect(found.results[0]?.analyticsTraceId).toBeTruthy();
  const filters = [{ filter: { '.tag': 'file_type_filter', file_type: 'image' } }];
  expect(requests).toMatchObject([
    {
      query_text: 'bugdet',
      filters,
      query_image_embedding: 'pixels',
      search_vertical: { '.tag': 'multimedia' },
      query_options: { multimedia_search_mode: { '.tag': 'multimedia_search_mode_ocr_only' } },
    },
  ]);
  await vi.waitFor(() => expect(remembered).toHaveLength(2), { timeout: 30_000 });
  expect(remembered).toEqual([{ query_text: 'bugdet', filters }, 'search-1']);
});

test('what the cloud sends wrong costs neither the other results nor the page that shows them', async () => {
  const wrong = {
    url: 7,
    sender: 'Maya',
    highlights: { body: null },
    tag: {},
    related_documents: 5,
  };
  const answer: object = {
    results: [null, document('a', wrong), document('b', { title: { text: 'x' } }), document('c')],
    additional_blocks: {},
    query_annotation: { token_annotations: [null], executed_query: 1 },
  };
  await using run = await startApi(searchCloud(answer));
  const { results, annotations } = await run.api.fetchSearchResults('budget');
  expect(results.map(({ uuid }) => uuid)).toEqual(['a', 'c']);
  const right = { url: null, highlights: {}, tags: [], relatedDocuments: [] };
  expect(results[0]).toMatchObject({ title: 'Title of a', ...right });
  expect(results[0]).toHaveProperty('sender', undefined);
  expect(annotations).toEqual({ tokens: [], detectedFilters: [] });
});

test('an answer without results has its annotations still', async () => {
  const { parts } = searchCloud({ query_annotation: {} });
  await using run = await startApi({ parts });
  expect(await run.api.fetchSearchResults('nothing')).toEqual({
    results: [],
    blockRankedResults: [],
    annotations: { tokens: [], detectedFilters: [] },
  });
});

test('channels are found by name; a search that fails finds none', async () => {
  const channel = { logical_type: 'channel', channel: { name: 'general' } };
  const { parts } = searchCloud({ results: [document('a', channel), document('b')] });
  await using run = await startApi({ parts });
  expect(await run.api.fetchChannelSearchResults('gen')).toMatchObject([
    { uuid: 'a', name: 'general' },
  ]);
  await run.cloud.control.setFault('nzqSearch', { kind: 'refuse', status: 409, tag: 'busy' });
  expect(await run.api.fetchChannelSearchResults('gen')).toEqual([]);
});

test("an app's own scores count, 0 too; what it can't search for it isn't asked", async () => {
  await using run = await startApi(searchCloud({}));
  const connection = { id_attributes: { id: 'connection-1' } };
  const results = await run.api.fetchUpstreamForConnection('budget', connection);
  expect(results.map(({ uuid, relevanceScore }) => [uuid, relevanceScore])).toEqual([
    ['a', 0],
    ['b', 0.5],
    ['c', 0.5],
  ]);
  expect(await run.api.fetchUpstreamForConnection('budget', connection, [image])).toEqual([]);
  expect(await run.api.fetchUpstreamForConnection('budget', {})).toEqual([]);
});
