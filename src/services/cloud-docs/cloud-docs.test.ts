/*
 * Runs the cloud-docs service in a test process whose API is one mock, then compares the calls
 * made and the documents answered. The mock reads `folder` and `resultPath` at the time of each
 * call, so a test sets them first and calls `createDoc` afterwards.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { RouteName } from '#api/route-table.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startCloudDocsService } from './start-cloud-docs-service.ts';

const call = vi.fn<(route: RouteName, argument: unknown) => Promise<unknown>>();
const page = startTestProcess();
page.provide('hvk-api', { callApiV2: call as never });
page.provide('vesk-auth', {
  getCurrentAccount: async () => ({ account_id: 'maya', home_path: '/Maya' }),
});
await startService('cloud-docs', startCloudDocsService, 'nonFatal');
const documents = page.getp('cloud-docs');

/**
 * Carries `status` and `error` so that `isApiResponseError` takes it for an answer of the API.
 */
const failure = (status: number) => Object.assign(new Error('refused'), { status, error: {} });
let folder: unknown;
let resultPath: string;
// The reset also forgets earlier calls, so `call.mock.calls` holds those of the running test
// alone.
beforeEach(() => {
  folder = {};
  resultPath = '/Scrivo Docs/Plan (1).scrivo';
  call.mockReset().mockImplementation(async (route) => {
    // Only the lookup of the folder can fail here; a plain object stands for a folder that exists.
    if (route === 'filesGetFileInfo' && folder instanceof Error) throw folder;
    return { url: 'https://cloud.example/doc', result_path: resultPath, doc_url: 'https://g/doc' };
  });
});

test('the first document makes its folder; a title names no other one', async () => {
  folder = failure(409);
  const options = { import_format: { '.tag': 'markdown' }, contents: '# Plan' };
  expect(await documents.createDoc('scrivo', '../Q3/Q4 plan', options)).toEqual({
    url: 'https://cloud.example/doc',
    filename: 'Plan (1)',
  });
  // The lookup needs the home path in front, while both creating calls leave it out. The title's
  // two slashes have become dashes, and the filename above comes from `result_path`, not from the
  // title.
  expect(call.mock.calls).toEqual([
    ['filesGetFileInfo', { file: { '.tag': 'fq_path', fq_path: '/Maya/Scrivo Docs' } }],
    ['filesCreateFolderV2', { path: '/Scrivo Docs', autorename: false }],
    ['filesScrivoCreate', { path: '/Scrivo Docs/..-Q3-Q4 plan.scrivo', ...options }],
  ]);
});

test('refusals and answers that make no sense reach the caller', async () => {
  // Only 409 means that the folder is missing. A 500 must not lead to creating it.
  folder = failure(500);
  await expect(documents.createDoc('scrivo', 'Plan')).rejects.toThrow('refused');
  folder = {};
  // Without its leading slash the path doesn't fit the pattern.
  resultPath = 'Plan.scrivo';
  await expect(documents.createDoc('scrivo', 'Plan')).rejects.toThrow(
    'Path Plan.scrivo does not match scrivo path format.',
  );
});

test.each([
  ['html', 'text/html'],
  ['markdown', 'text/plain'],
])('Google Docs gets %s as %s', async (tag, type) => {
  const options = { import_format: { '.tag': tag }, contents: 'text' };
  expect(await documents.createDoc('googledocs', 'Plan', options)).toEqual({
    url: 'https://g/doc',
  });
  // The first call is already the one that saves: Google Docs needs no folder.
  expect(call.mock.calls[0]?.[1]).toMatchObject({ content: 'text', content_type: type });
});

test('a kind that nobody knows comes back as it was', async () => {
  expect(await documents.createDoc('other', 'Plan')).toBe('other');
  expect(call).not.toHaveBeenCalled();
});
