/*
 * Runs small made-up rows through the whole of `rankRows`, with the program's own default config,
 * caps and sections, and compares the order that comes out. `rank` fills in what a test leaves
 * open, so a test names only what it is about. The row makers give scores that steer the sorting:
 * fractions for documents, 1 for what is typed, infinity for history. Tests of stable places pass
 * the result of one call as `shown` to the next, as when sources answer one after another, so
 * there the order of the calls matters.
 */
import { expect, test } from 'vitest';
import {
  type Mode,
  makeTypeaheadResult,
  type TypeaheadConfig,
  type TypeaheadResult,
} from '../model.ts';
import { makeQueryRows } from '../query-rows.ts';
import { getTypeaheadResultCaps } from '../result-caps.ts';
import { emptyScoringComponents } from '../scoring/score-result.ts';
import { getTypeaheadSection } from '../sections.ts';
import { defaultTypeaheadConfig } from '../typeahead-config.ts';
import { rankRows } from './rank-rows.ts';

/**
 * What a test may change. Left out, it is the query "plan" in default mode, with nothing shown yet
 * and the cloud done.
 */
interface Search {
  query?: string;
  mode?: Mode;
  config?: Partial<TypeaheadConfig>;
  shown?: TypeaheadResult[];
  hasCloudAnswered?: boolean;
}

/**
 * Caps and sections come from the same merged config that the ranking gets, so a changed setting
 * takes effect in all three. A section that a row already has is kept. The rows are copied, which
 * lets a test rank the same array again.
 */
function rank(rows: TypeaheadResult[], search: Search = {}): TypeaheadResult[] {
  const { query = 'plan', mode = 'default', shown = [], hasCloudAnswered = true } = search;
  const config = { ...defaultTypeaheadConfig, ...search.config };
  const caps = getTypeaheadResultCaps(query, mode, config);
  const placed = rows.map((row) => ({
    ...row,
    sectionId: row.sectionId ?? getTypeaheadSection(row.type, mode, query, config),
  }));
  return rankRows(placed, { query, mode, config, caps, shown, hasCloudAnswered });
}

/**
 * One string for the whole order, so a failing test shows both lists at a glance. The ids must
 * have no spaces.
 */
const ids = (rows: TypeaheadResult[]) => rows.map(({ uuid }) => uuid).join(' ');

/**
 * The section score is only a start value: the ranking sets it anew from the row's section.
 */
function scored(row: ReturnType<ReturnType<typeof makeTypeaheadResult>>, score: number) {
  const scoringNotes = { pinned: false, scoringComponents: emptyScoringComponents() };
  return { ...row, score, scoringNotes, sectionScore: 0 };
}

interface DocumentFields {
  score?: number;
  title?: string;
  url?: string;
  connectorId?: string;
}
/**
 * By default the title and address follow from the id, so two rows with different ids are neither
 * merged as one document nor counted as copies of one title. The connector must not be empty,
 * since rows without one are exempt from the limit on equal titles.
 */
function document(
  type: 'search-result' | 'recommendation',
  uuid: string,
  {
    score = 0.5,
    title = uuid,
    url = `https://a.example/${uuid}`,
    connectorId = 'slack',
  }: DocumentFields = {},
) {
  const connectorInfo = {
    connectorId,
    connectorType: '',
    connectorName: '',
    displayName: '',
    connectorIconUrl: '',
    platform: null,
  };
  return scored(makeTypeaheadResult(type)(uuid, { uuid, title, url, connectorInfo }), score);
}
const found = (uuid: string, fields?: DocumentFields) => document('search-result', uuid, fields);
const known = (uuid: string, fields?: DocumentFields) => document('recommendation', uuid, fields);
/**
 * More than the largest total of the caps, 24, so the limits decide how many are seen and not this
 * number.
 */
const skeletons = Array.from({ length: 50 }, (_, index) =>
  scored(
    makeTypeaheadResult('skeleton')(`s${index}`, { uuid: `s${index}`, proxyType: 'search-result' }),
    0,
  ),
);
/**
 * A score of 1 is enough for the highest rank in `compareRows`, above a row whose title is exactly
 * what is typed.
 */
const typed = scored(
  makeTypeaheadResult('suggested-query')('typed', { uuid: 'typed', query: 'plan' }),
  1,
);
const ask = scored(makeTypeaheadResult('ask-user-query')('ask', { uuid: 'ask', query: 'plan' }), 1);
/**
 * Infinite scores tie with each other, and then the type decides: a previous query stands before a
 * chat.
 */
const chat = (uuid: string, title = uuid) =>
  scored(makeTypeaheadResult('recent-chat')(uuid, { uuid, title }), Number.POSITIVE_INFINITY);
const query = (uuid: string, text = uuid) =>
  scored(
    makeTypeaheadResult('previous-query')(uuid, { uuid, query: text }),
    Number.POSITIVE_INFINITY,
  );

test('of one title three rows stay, and those of another app', () => {
  const title = 'Weekly notes';
  const rows = ['a', 'b', 'c', 'd'].map((id) => found(id, { title }));
  const other = found('e', { title, connectorId: 'gmail' });
  expect(ids(rank([...rows, other], { config: { liveResultsLimit: 9 } }))).toBe('a b c e');
});

// The first three are one document. b beats a by 0.4 to 0.2, and c only equals b, so b stays.
// "#top" doesn't set b apart, but the two mails differ in nothing except what follows the "#" and
// must both stay. The row without a usable address is dropped.
test('the same document shows once, as its best row', () => {
  const mail = (id: string) => ({ url: `https://mail.google.com/mail/u/0/#inbox/${id}` });
  const rows = [
    found('a', { url: 'https://x.example/doc?id=1', score: 0.2 }),
    found('b', { url: 'https://x.example/doc?id=1#top', score: 0.4 }),
    known('c', { url: 'https://x.example/doc?id=1', score: 0.4 }),
    found('other', { url: 'https://x.example/doc?id=2', score: 0.3 }),
    found('d', mail('FMfc1')),
    found('e', mail('FMfc2')),
    found('broken', { url: 'no address' }),
  ];
  expect(ids(rank(rows, { config: { liveResultsLimit: 9 } }))).toBe('d e b other');
});

// Both rows have one id, so only the first, the remembered one, is kept; it must have taken over
// title and address before that. The second call starts from rows that are already corrected and
// must leave them so.
test('a document that was moved since it was remembered is opened where it is now', () => {
  const moved = { title: 'Plan, signed', url: 'https://a.example/archive/plan' };
  const rows = [known('plan'), found('plan', moved)];
  const expected = [{ type: 'recommendation', result: moved }];
  const shown = rank(rows, { shown: rank([known('plan')]) });
  expect(shown).toMatchObject(expected);
  expect(rank(rows, { shown })).toMatchObject(expected);
});

test('what has exactly the typed title stands before better known things', () => {
  const rows = [
    known('mail', { title: 'Plan for Monday', score: 0.9 }),
    known('b'),
    known('Plan', { score: 0.1 }),
  ];
  // "Plan" wins with a score of 0.1 against 0.9, as its whole title is typed. With "pla" no title
  // is equal, and the scores alone decide.
  expect(ids(rank([typed, ...rows]))).toBe('typed Plan mail b');
  expect(ids(rank(rows, { query: 'pla' }))).toBe('mail b Plan');
});

test('who types the number of something finds that before what they often open', () => {
  const rows = [
    known('other', { title: 'ATLAS-123 Invoices', score: 0.9 }),
    known('meant', { title: 'ATLAS-122 Answers', score: 0.4 }),
  ];
  for (const query of ['atlas-122', 'atlas 122'])
    expect(ids(rank(rows, { query }))).toBe('meant other');
  // "12" is only the beginning of "122", not a whole word of either title, so both rank alike and
  // 0.9 goes before 0.4.
  expect(ids(rank(rows, { query: 'atlas-12' }))).toBe('other meant');
});

// `sharing_id` of the one and `id3p` of the other give the same identity, though ids and types
// differ. The stack stays for its higher score.
test('a stack that the cloud finds as well shows once', () => {
  const stack = { sharing_id: 'share', stack_data: { name: 'Plan' } };
  const page = { uuid: 'page', title: 'Plan', brandedType: 'VeskStacksPage', id3p: 'share' };
  const rows = [
    scored(makeTypeaheadResult('stack')('stack', stack), 0.5),
    scored(makeTypeaheadResult('search-result')('page', page), 0.4),
  ];
  expect(ids(rank(rows))).toBe('stack');
});

test('a search that led to a chat is only offered as that chat', () => {
  const rows = [query('old', 'plan b'), query('other', 'plans'), chat('chat', 'plan b')];
  expect(ids(rank(rows))).toBe('other chat');
  // Searches give way to chats only in the modes "default" and "ask", so here "old" stays beside
  // the chat of the same words.
  expect(ids(rank(rows, { mode: 'find' }))).toBe('old other chat');
});

test('what is typed stays, however many results there are', () => {
  const rows = [typed, ask, ...Array.from({ length: 40 }, (_, index) => known(`k${index}`))];
  const ranked = rank(rows, { config: { isDualModeLauncher: true } });
  expect(ranked[0]).toMatchObject({ uuid: 'typed' });
  expect(ranked.at(-1)).toMatchObject({ uuid: 'ask' });
  // The 40 documents share a section, which holds 16 in the launcher. With the typed row and the
  // asking row that makes 18, below the total of 24.
  expect(ranked).toHaveLength(18);
});

test('in the launcher, asking stands right below searching for a question, else at the end', () => {
  const config = { ...defaultTypeaheadConfig, isDualModeLauncher: true };
  const types = (text: string) =>
    rank([...makeQueryRows(text, 'default', config), known('a')], { query: text, config })
      .map(({ type }) => type)
      .join(' ');
  expect(types('what changed in atlas')).toBe('suggested-query ask-user-query recommendation');
  expect(types('atlas')).toBe('suggested-query recommendation ask-user-query');
});

test('many rows of one type leave the best of others their place', () => {
  const stack = { stack_data: { name: 'Plan B' } };
  const rows = [
    known('best', { score: 0.9 }),
    ...Array.from({ length: 9 }, (_, index) => known(`k${index}`, { score: 0.2 })),
    scored(makeTypeaheadResult('stack')('stack', stack), 0.4),
  ];
  // Only the first two places are compared, so it doesn't matter how many of the weaker rows the
  // limits leave.
  expect(ids(rank(rows)).split(' ').slice(0, 2)).toEqual(['best', 'stack']);
});

// All scores are equal, so this relies on a stable sort. Nine is the total for a query that begins
// with "/".
test('of equal rows the first stay, such as the commands that were used last', () => {
  const rows = Array.from({ length: 12 }, (_, index) => known(`k${index}`));
  expect(rank(rows, { query: '/' })).toMatchObject(rows.slice(0, 9).map(({ uuid }) => ({ uuid })));
});

// The lift comes after the sorting and in every mode, so the calculation is first in both, while
// the order below it differs.
test('answers stand above everything', () => {
  const answer = { uuid: 'math', query: '12*7', answer: '84' };
  const calculation = scored(
    makeTypeaheadResult('math-calculation')('math', answer),
    Number.POSITIVE_INFINITY,
  );
  const rows = [typed, query('12*70'), calculation, known('a')];
  expect(ids(rank(rows))).toBe('math 12*70 typed a');
  expect(ids(rank(rows, { mode: 'find' }))).toBe('math typed 12*70 a');
});

test('a meeting stands on top from an hour before it starts', () => {
  // Times are relative to the real clock, which the lift reads as well. Each meeting lasts 30
  // minutes, so one that began 10 minutes ago is still running.
  const meeting = (uuid: string, minutes: number, attendees = [{ email: 'a@b.example' }]) => {
    const startTime = Date.now() + minutes * 60_000;
    const times = { startTime, endTime: startTime + 1_800_000, allDay: false };
    const event = { uuid, title: uuid, attendees, ...times };
    return scored(makeTypeaheadResult('calendar-event')(uuid, event), Number.POSITIVE_INFINITY);
  };
  const rows = [known('a'), meeting('soon', 59), meeting('later', 70), meeting('running', -10)];
  const search = { query: '', config: { isDualModeLauncher: true } };
  // 59 minutes is within the hour and 70 is not. Without the lift, even an infinite score doesn't
  // bring "later" above "a".
  expect(ids(rank(rows, search))).toBe('soon running a later');
  expect(ids(rank([known('a'), meeting('alone', -10, [])], search))).toBe('a alone');
});

// Seven rows follow the typed one each time. While waiting, three of them are placeholders; later
// k4 to k6 fill these, or f takes the first and k4 and k5 the rest. The placeholders are still
// passed in after the answer but no longer shown.
test('the cloud has places of its own, which others get when it has nothing', () => {
  const local = Array.from({ length: 9 }, (_, index) => known(`k${index}`));
  const waiting = rank([typed, ...local, ...skeletons], { hasCloudAnswered: false });
  expect(ids(waiting)).toBe('typed k0 k1 k2 k3 s0 s1 s2');
  const after = { shown: waiting, hasCloudAnswered: true };
  expect(ids(rank([typed, ...local, ...skeletons], after))).toBe('typed k0 k1 k2 k3 k4 k5 k6');
  const one = [typed, ...local, ...skeletons, found('f', { score: 9 })];
  expect(ids(rank(one, after))).toBe('typed k0 k1 k2 k3 f k4 k5');
});

test('rows that are shown keep their places', () => {
  const local = [typed, known('a', { score: 0.3 }), chat('chat'), ...skeletons];
  const first = rank(local, { hasCloudAnswered: false });
  expect(ids(first)).toBe('typed a s0 s1 s2 s3 s4 s5 chat');

  const late = known('late', { score: 0.9 });
  const second = rank([...local, late], { shown: first, hasCloudAnswered: false });
  // "late" has a better score than "a", yet it only gets the place of the first placeholder, as
  // "a" is already shown.
  expect(ids(second)).toBe('typed a late s1 s2 s3 s4 s5 chat');

  // The same document as "a" with a far higher score: it must not push out the row that the user
  // sees.
  const same = found('same', { score: 9, url: 'https://a.example/a' });
  const answers = [same, found('x', { score: 5 }), found('y', { score: 5 })];
  const third = rank([...local, late, ...answers], { shown: second });
  expect(ids(third)).toBe('typed a late x y chat');

  // Nothing can come in between any more.
  const later = rank([...local, late, ...answers, known('later')], { shown: third });
  expect(ids(later)).toBe('typed a late x y chat later');
  // A row added below the others belongs to no section, so it can't bring up a heading again at
  // the end.
  expect(later.at(-1)?.sectionId).toBeUndefined();
});

// Here nothing was shown before. The ranking first works out what would have stood there without
// the cloud's results and keeps those places, so x with its 5 comes after a and b. The last line
// compares this with the same rows arriving in two steps.
test('what the cloud finds stands in its places, also when it is known at once', () => {
  const local = [typed, known('a', { score: 0.3 }), known('b', { score: 0.2 }), ...skeletons];
  const sameAsA = found('same', { score: 9, url: 'https://a.example/a' });
  const rows = [...local, found('x', { score: 5 }), sameAsA];
  const later = { shown: rank(local, { hasCloudAnswered: false }) };
  expect(ids(rank(rows))).toBe('typed a b x');
  expect(ids(rank(rows))).toBe(ids(rank(rows, later)));
});

// Both stacks have the same creation type, so that alone must not remove "own". The configured
// example is matched by its address without the "#top", although its id is another.
test('examples of a new account are left out', () => {
  const stack = (uuid: string, name: string) => {
    const record = { stack_data: { name, creation_type: { '.tag': 'welcome_stack' } } };
    return scored(makeTypeaheadResult('stack')(uuid, record), 0.5);
  };
  const rows = [
    stack('sample', 'Client project (Sample)'),
    stack('own', 'Client project'),
    known('demo', { url: 'https://x.example/demo#top' }),
  ];
  const demoContent = [{ uuid: 'other', url: 'https://x.example/demo' }];
  expect(ids(rank(rows))).toBe('own demo');
  expect(ids(rank(rows, { config: { demoContent } }))).toBe('own');
});
