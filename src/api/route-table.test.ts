/*
 * Checks that the route table, the files in `routes/` and the calls in the application's sources
 * agree. The sources are searched as text by `calledRoutes`, which has a test of its own because a
 * form of call that it overlooks would go unchecked.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, test } from 'vitest';
import { routeNameOf } from './route.ts';
import { apiV2Routes } from './route-table.ts';

test.each([
  ['comments2/logged_out/list_comments', 'comments2LoggedOutListComments'],
  ['account/register_or_sign_in_with_1tap', 'accountRegisterOrSignInWith1tap'],
  ['sharing/get_folder_metadata_2', 'sharingGetFolderMetadata2'],
  ['team/legal_holds/export/downloads/url', 'teamLegalHoldsExportDownloadsUrl'],
  ['tasksv2/ingest', 'tasksv2Ingest'],
])('%s is called %s', (path, name) => {
  expect(routeNameOf(path)).toBe(name);
});

test('every row of routes/ is in the table, under a name of its own', () => {
  const files = import.meta.glob<Record<string, object>>('./routes/*.ts', { eager: true });
  const paths = Object.values(files).flatMap(Object.values).flatMap(Object.keys);
  // Sorted lists keep duplicates, so clashes show as well. "a/b_c" and "a_b/c" would both be
  // called `aBC`; the Map keeps the later one, and the other path is then lacking on the left.
  expect([...apiV2Routes.values()].map(({ path }) => path).sort()).toEqual(paths.sort());
});

/** Names are typed, but a cast or a name from elsewhere would only fail when a user gets there. */
test('every route that the application calls is in the table', () => {
  const source = fileURLToPath(new URL('..', import.meta.url));
  // Gives paths relative to `source`, subfolders included, hence the `join` before reading.
  const missing = readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.tsx?$/.test(file) && !/\.test\.tsx?$/.test(file))
    .flatMap((file) =>
      calledRoutes(readFileSync(join(source, file), 'utf8')).map((name) => ({ file, name })),
    )
    .filter(({ name }) => !apiV2Routes.has(name));
  expect(missing).toEqual([]);
});

test('calls are found in the forms that they take', () => {
  const source = `
    await api.callApiV2('nzqSearch', { query_text });
    callApiV2WithResponseHeaders(
      "stacksListStacks",
    );
    new RouteClient(parameters).callRoute('checkApp', { query });
    callApiV2(route, argument);
  `;
  expect(calledRoutes(source)).toEqual(['nzqSearch', 'stacksListStacks', 'checkApp']);
});

function calledRoutes(source: string): string[] {
  // Finds only names written as a literal right after the bracket, line breaks allowed. A name
  // passed in a variable, as in the sample's last call, is skipped.
  const calls = source.matchAll(/\b(?:callApiV2\w*|callRoute)\(\s*['"](\w+)/g);
  return [...calls].map(([, name = '']) => name);
}
