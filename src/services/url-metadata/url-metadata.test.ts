import { Subject } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import type { UrlMetadata, UrlMetadataOptions } from './contract.ts';
import { startUrlMetadataService } from './start-url-metadata-service.ts';

type Call = (name: string, argument: { urls: string[] }, auth?: string) => Promise<unknown>;
const call = vi.fn<Call>();
const other = startTestProcess();
other.provide('hvk-api', { callApiV2WithResponseHeaders: call as never });
const signOuts$ = new Subject<LogoutReason>();
other.provide('logout', { registerService: () => signOuts$, completeService: () => {} });
const storage = (await openKvStorage(':memory:'))('url-metadata');
const write = vi.spyOn(storage, 'set');
await startService('url-metadata', () => startUrlMetadataService(storage), 'nonFatal');

afterEach(() => void call.mockReset());

function follow(urls: string[], options?: UrlMetadataOptions) {
  const states: Record<string, UrlMetadata>[] = [];
  const items = urls.map((url) => ({ url }));
  other
    .get('url-metadata')
    .metadataForUrls(items, options)
    .subscribe((state) => states.push(state));
  return states;
}

const answer = (result: unknown) => ({ result, headers: { 'x-havlund-request-id': 'request' } });
const known = 'https://files.example/shared/fi/abc/Plan';
const alias = 'https://files.example/shared/fi/abc/Old-name?x=1';
const page = 'https://page.example/';

/** The search knows one document, the web everything. */
const answerAll: Call = async (name, { urls }) =>
  answer(
    name === 'stacksGetEntityMetadataByLinks'
      ? {
          results: urls.map((url) => ({
            input: { url },
            ...(url === known && {
              result: {
                title: 'Plan',
                entity_id: { uuid: 'plan' },
                summarizable_result: { status: { '.tag': 'ok' } },
              },
            }),
          })),
        }
      : {
          url_metadata: urls.map((url) => ({ url, title: `Page ${url}`, thumbnail_url: 'image' })),
        },
  );

test('links are described by the search, else by their page, and kept', async () => {
  call.mockImplementation(answerAll);
  const states = follow([known, alias, page]);
  await vi.waitFor(() => expect(states).toHaveLength(2), 20_000);
  expect(states[0]).toEqual({});
  const document = { title: 'Plan', uuid: 'plan', summarizableStatus: 'ok', thumbnailUrl: 'image' };
  expect(states[1]).toMatchObject({
    [known]: { url: known, ...document },
    [alias]: { url: alias, ...document },
    [page]: {
      title: `Page ${page}`,
      trace: [{ source: 'stacksGetEntityMetadataByLinks' }, { source: 'stacksGetMetadataForUrls' }],
    },
  });

  call.mockClear();
  const again = follow([page]);
  await vi.waitFor(() => expect(again).toMatchObject([{ [page]: {} }]), 20_000);
  expect(call).not.toHaveBeenCalled();

  // The same once more is no news to anybody.
  write.mockClear();
  const late = follow([page], { timeToLive: -1 });
  await vi.waitFor(() => expect(write).toHaveBeenCalled(), 20_000);
  await other.getp('url-metadata').invalidateUrlMetadata('https://unknown.example/');
  expect(late).toHaveLength(1);
});

test('links that are forgotten together are written once; people from outside ask the open route', async () => {
  write.mockClear();
  const service = other.getp('url-metadata');
  await Promise.all([known, alias, page].map((url) => service.invalidateUrlMetadata(url)));
  expect(write).toHaveBeenCalledTimes(1);
  call.mockImplementation(answerAll);
  const states = follow([page], { isPublicPreview: true });
  await vi.waitFor(() => expect(states.at(-1)).toMatchObject({ [page]: {} }), 20_000);
  expect(call.mock.calls).toEqual([['stacksGetMetadataForPublicUrls', { urls: [page] }, 'app']]);
});

test('many links are asked for in parts, and a part that fails costs only itself', async () => {
  const urls = Array.from({ length: 30 }, (_, index) => `https://many.example/${index}`);
  call.mockImplementation(async (name, argument) => {
    if (name === 'stacksGetEntityMetadataByLinks' && argument.urls.length === 25) {
      throw new Error('busy');
    }
    return answerAll(name, argument);
  });
  const states = follow(urls);
  await vi.waitFor(() => expect(Object.keys(states.at(-1) ?? {})).toHaveLength(30), 20_000);
  expect(call.mock.calls.map(([, argument]) => argument.urls.length)).toEqual([25, 5, 30]);
});

test('what comes after a sign-out is not kept for the next user', async () => {
  const late = Promise.withResolvers<void>();
  call.mockImplementation(async (name, argument) => {
    if (argument.urls.includes(known)) await late.promise;
    return answerAll(name, argument);
  });
  follow([known], { timeToLive: -1 });
  await vi.waitFor(() => expect(call).toHaveBeenCalled(), 20_000);
  const clear = vi.spyOn(storage, 'clear');
  signOuts$.next('user--avatar_button');
  await vi.waitFor(() => expect(clear).toHaveBeenCalled(), 20_000);
  late.resolve();
  const states = follow([page]);
  await vi.waitFor(() => expect(states.at(-1)).toHaveProperty([page]), 20_000);
  expect(Object.keys((await storage.get('urlMetadata')) ?? {})).toEqual([page]);
});
