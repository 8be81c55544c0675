/*
 * Holds `twoStageMatch` and `MatchIndex` to the same results, order included. A table of single
 * texts goes through both, and a generated list is searched both ways with the plain search as the
 * reference, so a changed matching rule has to reach both. Smaller tests fix the order of the two
 * stages, the cut at a limit and the numbers that the word comparison gives.
 */
import { expect, test } from 'vitest';
import { tokenizeForMatch } from './fuzzy-words.ts';
import { MatchIndex } from './match-index.ts';
import { type MatchCandidate, type MatchOptions, twoStageMatch } from './two-stage-match.ts';
import { jaroWinkler } from './word-similarity.ts';

// A row expects its text back or an empty list. Without options both stages run, so a mistyped
// word can still match.
test.each<[query: string, text: string, isFound: boolean, options?: MatchOptions]>([
  ['budgte', 'Q3 Budget Review', true],
  ['rpt', 'Report', false],
  ['re', 'Report', true],
  ['calcualtor', 'Calculator', true],
  // The first letter has to be right.
  ['xcel', 'Excellent', true],
  ['ecxel', 'Sheet', false],
  ['tames', 'Teams', false],
  // Common words tell nothing unless they stand there as they are typed.
  ['to do', 'Do it', false],
  ['to do', 'My to do list', true],
  ['', 'Anything', true],
  ['', '', false],
  ['straße', 'Neue Straße', true],
  ['ubersicht', 'Neue Übersicht', true],
  ['équipe', 'Mon Equipe', true],
  ['strasse oeuvre', 'Œuvre, Große Straße', true],
  ['отчёт', 'Годовой отчёт', true],
  ['会議　予算', '四半期の会議資料', true],
  ['議 予算', '四半期の会議資料', false],
  ['budget', 'budget', false, { isRecents: true }],
  ['budget', 'Budget Q3', true, { isRecents: true }],
  ['q3', 'Budget Q3', false, { isRecents: true }],
  ['', 'Budget', true, { isRecents: true }],
  ['ann', 'Ann', true, { isPeopleSearch: true }],
  ['budgte', 'Budget', false, { isPeopleSearch: true }],
])('%o against %o: %o %o', (query, text, isFound, options) => {
  const candidates = [{ searchableStrings: [text], originalResult: text }];
  expect(twoStageMatch(query, candidates, options)).toEqual(isFound ? [text] : []);
  expect(new MatchIndex(candidates).match(query, options)).toEqual(isFound ? [text] : []);
});

test('who contains the query comes before who is nearly it, until there are enough', () => {
  const candidates = ['Budgets 2026', 'Badge', 'Pinned', 'The budget', 'Budgte'].map((name) => ({
    searchableStrings: [undefined, name],
    originalResult: name,
    shouldBypassTwoStageSearch: name === 'Pinned',
  }));
  // Only 'Budgte' contains the query and 'Pinned' bypasses matching, so the first stage gives
  // these two in list order. The second adds 'Budgets 2026' and 'The budget', but not 'Badge'.
  const all = ['Pinned', 'Budgte', 'Budgets 2026', 'The budget'];
  expect(twoStageMatch('budgte', candidates)).toEqual(all);
  expect(twoStageMatch('budgte', candidates, { limit: 3 })).toEqual(all.slice(0, 3));
});

test('an index finds what the plain search finds', () => {
  const candidates = randomCandidates(400);
  // One index answers all queries, so words read for an early one serve the later ones too.
  const index = new MatchIndex(candidates);
  const queries = [
    ...['', 'b', 'bu', 'bud', 'budgte', 'plan re', 'the', 'q3 plna', 'reprot q', 'xy', 'plan'],
    ...candidates.slice(0, 20).flatMap(({ searchableStrings: [text] }) => text ?? []),
  ];
  const options = [{}, { limit: 7 }, { isRecents: true }, { isPeopleSearch: true, limit: 3 }];
  for (const query of queries) {
    for (const option of options) {
      expect(index.match(query, option), `${query} ${JSON.stringify(option)}`).toEqual(
        twoStageMatch(query, candidates, option),
      );
    }
  }
});

test('similar words', () => {
  // All six letters match and two changed places: (1 + 1 + 5/6) / 3 = 0.944. Four equal first
  // letters add 0.4 × 0.056, which makes 0.967.
  expect(jaroWinkler('budgte', 'budget')).toBeCloseTo(0.967, 3);
  expect(jaroWinkler('calcualtor', 'calculator')).toBeCloseTo(0.98, 2);
  expect(jaroWinkler('teams', 'tames')).toBeCloseTo(0.88, 2);
  expect(jaroWinkler('a', 'b')).toBe(0);
  expect(tokenizeForMatch('Q3-plan.pdf')).toEqual(['Q3', 'plan', 'pdf']);
});

function randomCandidates(count: number): MatchCandidate<number>[] {
  const words = ['Budget', 'plan', 'The', 'report', 'Q3', 'budgets', 'planet', 'of', 'résumé', 'x'];
  // The fixed seed gives the same list in each run, so a failure can be repeated. Adding or
  // reordering calls of `random` changes the data after them.
  let seed = 7;
  const random = (limit: number) => {
    seed = (seed * 48_271) % 2_147_483_647;
    return seed % limit;
  };
  // Zero to three words; with none the text is empty and must not match even an empty query.
  const text = () => Array.from({ length: random(4) }, () => words[random(words.length)]).join(' ');
  return Array.from({ length: count }, (_, originalResult) => ({
    searchableStrings: [text(), random(3) ? undefined : text()],
    originalResult,
    shouldBypassTwoStageSearch: random(40) === 0,
  }));
}
