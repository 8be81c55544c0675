/*
 * Searches from within the main page, over the mesh, and compares the lists that one query yields
 * in turn. Early lists may hold skeletons in place of answers that are still on their way; the
 * last list must not. Before that, searches without a text are repeated until a certain
 * recommendation is known.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { takeMesh } from './page-mesh.ts';
import { startSignedIn } from './signed-in-application.ts';

/** All lists that a search gives, each row as its type and its title. */
function search(page: Page, query: string): Promise<string[][]> {
  return page.evaluate(async (query) => {
    const lists: string[][] = [];
    const emissions$ = testMesh.get('typeahead-search').search(query, 'default', [], {});
    // The lists are gathered in the page, since only plain data can leave evaluate. The promise is
    // fulfilled when the search completes, so by then none is missing.
    await emissions$.forEach(({ results }) => {
      const rows = results.map(({ type, result }) =>
        'title' in result ? `${type}: ${result.title}` : type,
      );
      lists.push(rows);
    });
    return lists;
  }, query);
}

test('what is typed is answered from this machine and the cloud', async () => {
  await using application = await startSignedIn();
  const page = await application.page('main');
  await takeMesh(page);
  const recommended = /^recommendation: Tidewatch dashboard$/;
  const isKnown = async () => (await search(page, '')).flat().some((row) => recommended.test(row));
  await expect.poll(isKnown, { timeout: 60_000 }).toBe(true);

  const lists = await search(page, 'tidewatch');
  // A search with a single list fails below, because a skeleton has to be in the first and absent
  // from the last.
  const [first = [], last = []] = [lists[0], lists.at(-1)];
  expect(first[0]).toBe('suggested-query');
  expect(first).toContainEqual(expect.stringMatching(recommended));
  expect(first).toContain('skeleton');
  expect(last).not.toContain('skeleton');
  expect(last.filter((row) => row.startsWith('search-result: ')).length).toBeGreaterThan(0);
  // Pairs each real row with its place: a query, a skeleton and a result give places 0 and 2.
  const places = first.flatMap((row, place) => (row === 'skeleton' ? [] : [[place, row]]));
  // Rows that are already shown must not move when the answers come in. The last of them is left
  // out of this rule.
  for (const [place, row] of places.slice(0, -1)) expect(last[Number(place)]).toBe(row);

  expect((await search(page, '12*7')).at(-1)?.[0]).toBe('math-calculation');
});
