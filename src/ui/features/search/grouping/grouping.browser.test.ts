/*
 * Checks which titles and passages bring results together. One table runs
 * normalizeTitleForGrouping alone; most other cases build results with the helper group, pass them
 * through groupSimilarResults and compare titles, and the last case builds its own results because
 * it needs a logicalType. Nothing is shared between the cases, so their order doesn't matter.
 */
import { expect, it } from 'vitest';
import type { PageResult } from '../driver/page-result.ts';
import { groupSimilarResults, isGroup } from './group-similar-results.ts';
import { normalizeTitleForGrouping } from './title-likeness.ts';

it.each([
  ['Q3 plan - Final', 'q3 plan'],
  ['Q3 Plan (draft).docx', 'q3 plan'],
  ['Copy of Budget (2).xlsx', 'budget'],
  ['(Copy of Budget', 'budget'],
  ['Roadmap - copy 2', 'roadmap'],
  ['Roadmap v3', 'roadmap'],
  ['site_map--north', 'site map north'],
  ['Copyedit of the handbook', 'edit of the handbook'],
])('"%s" has the name "%s" in common with its versions', (title, name) => {
  expect(normalizeTitleForGrouping(title)).toBe(name);
});

/** Titles, each as "app: title", with the day of the last change and a matching passage. */
function group(...files: [name: string, day?: number, passage?: string][]) {
  // The day goes unconverted into providerUpdateAtMs, as only the order of the values counts.
  // Without a passage highlights is null, and then titles alone decide.
  const results = files.map(([name, day = 0, passage]): PageResult => {
    const [app = '', title = ''] = name.split(': ');
    return {
      uuid: name,
      title,
      connectorInfo: { connectorType: { '.tag': app } } as never,
      providerUpdateAtMs: day,
      highlights: passage ? { body: { text: [passage] } } : null,
    };
  });
  // A group becomes an array of titles with its primary first, a single result a plain string, so
  // an expected value shows both membership and order.
  return groupSimilarResults(results).map((it) =>
    isGroup(it) ? [it.primary, ...it.similar].map(({ title }) => title) : it.title,
  );
}

it('files of one app with almost the same name form a group, the latest first', () => {
  // Both plans normalise to "q3 plan". The draft leads inside the group since day 2 is later than
  // day 1, yet the group stays ahead of "Notes", where its first member stood.
  expect(
    group(['drive: Q3 plan - Final', 1], ['drive: Notes'], ['drive: Q3 Plan (draft).docx', 2]),
  ).toEqual([['Q3 Plan (draft).docx', 'Q3 plan - Final'], 'Notes']);
  expect(group(['drive: Budget.xlsx'], ['dropbox: Budget.xlsx'])).toHaveLength(2);
});

it('the shorter a name, the more a letter counts', () => {
  // 6 and 7 letters can be at most 1 - 1/7 = 0.86 alike, below the 0.95 for short titles. 16 and
  // 17 letters reach 0.94, and a mean length of 16.5 asks for only 0.9.
  expect(group(['drive: Budget'], ['drive: Budgets'])).toHaveLength(2);
  expect(group(['drive: Quarterly report'], ['drive: Quarterly reports'])).toHaveLength(1);
});

it.each([
  ['Exhibit 12 - Charter party.pdf', 'Exhibit 13 - Charter party.pdf'],
  ['Annex A to the settlement agreement', 'Annex B to the settlement agreement'],
  ['Part II of the opinion', 'Part III of the opinion'],
  ['Contract No.4701', 'Contract No.4702'],
])('"%s" and "%s" are two documents', (one, other) => {
  // By letters these would pass: "contract no.4701" and its neighbour are 1 - 1/16 = 0.94 alike.
  // They stay apart because 4701 and 4702 are different places in a series.
  expect(group([`drive: ${one}`], [`drive: ${other}`])).toEqual([one, other]);
});

it('numbered versions belong together', () => {
  const versions = ['Charter party draft 2, signed', 'Charter party draft 3, signed'];
  // "draft 2" and "draft 3" are cut out before places in a series are compared, so nothing is left
  // to differ. With equal days the given order is kept.
  expect(group(...versions.map((title): [string] => [`drive: ${title}`]))).toEqual([versions]);
});

it('the same name over different contents is chance', () => {
  const passage = 'what the harbour has to pay next year';
  const others = 'who brings the cake on friday afternoon';
  // The passages share no pair of neighbouring words, which gives 0, below the 0.5 needed. In the
  // next line one passage is missing, so the comparison is skipped.
  expect(group(['drive: Notes', 1, passage], ['drive: Notes', 2, others])).toHaveLength(2);
  expect(group(['drive: Notes', 1, passage], ['drive: Notes', 2])).toHaveLength(1);
});

it('messages, mails and meetings of one name stand on their own', () => {
  for (const logicalType of ['message', 'email', 'event']) {
    const hearing = (uuid: string): PageResult => ({
      uuid,
      title: 'Hearing',
      logicalType,
      ...(logicalType === 'event' && { startTime: 1 }),
      connectorInfo: { connectorType: { '.tag': 'app' } } as never,
    });
    // Equal titles in one app would otherwise make a single group.
    expect(groupSimilarResults([hearing('one'), hearing('other')])).toHaveLength(2);
  }
});
