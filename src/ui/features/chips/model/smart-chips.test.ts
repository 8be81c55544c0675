/*
 * Checks how questions are sorted into kinds, how prompts for writing are derived from them, and
 * which chips each sort of user is offered. The real translations and curated prompts are used, so
 * a change to those texts or lists can show up here.
 */
import { expect, test } from 'vitest';
import { t } from '#i18n/i18n.ts';
import { buildWritePrompts } from './build-smart-chips.ts';
import { classifyChipPrompt, smartChipKinds } from './chip-kinds.ts';
import { type ChipChoice, chooseSmartChips } from './choose-smart-chips.ts';
import { getCuratedPrompts } from './curated-prompts.ts';
import type { GroupedPrompts } from './smart-chip.ts';

/**
 * Fills each kind, with an empty list if need be, because the code under test looks up kinds
 * without checking.
 */
const group = (questions: Partial<Record<keyof GroupedPrompts, string[]>> = {}) =>
  Object.fromEntries(
    smartChipKinds.map((kind) => [
      kind,
      (questions[kind] ?? []).map((label) => ({ label, prompt: label, isPersonalized: true })),
    ]),
  ) as unknown as GroupedPrompts;

/**
 * Stands for a long-time user without questions and with room for six chips. The choice is spread
 * last, so even an explicit undefined replaces a default.
 */
const choose = (choice: Partial<ChipChoice>) =>
  chooseSmartChips({
    phase: 'day7plus',
    maxChips: 6,
    grouped: group(),
    isConnectorless: false,
    t,
    ...choice,
  });

// The earliest keyword wins: "Summarize" stands before "latest" and "update". Keywords need a
// border on both sides, so "database" doesn't count as "data", while the hyphen and the slash set
// "sort" free.
test.each([
  ['Summarize the latest update', 'insights'],
  ['What is the status of the draft?', 'status'],
  ['WHAT I MISSED, today', 'catch_up'],
  ['Is the database ready', 'chat'],
  ['re-sort/arrange it', 'organize'],
])('%j is about %s', (prompt, kind) => {
  expect(classifyChipPrompt(prompt)).toBe(kind);
});

test('one question of the user brings its kind, with what can be written about it', () => {
  // Write comes from the prompt derived from the status question, and organize from the curated
  // list, which doesn't depend on questions.
  const chips = choose({ grouped: group({ status: ['What is the status of work on Atlas?'] }) });
  expect(chips.map(({ id }) => id)).toEqual(['status', 'write', 'organize']);
  const [status, write] = chips;
  expect(status?.prompts.map(({ label }) => label)).toEqual([
    'What is the status of work on Atlas?',
    ...getCuratedPrompts(t).status.map(({ label }) => label),
  ]);
  expect(write?.prompts[0]).toMatchObject({ label: 'Write a status update on work on Atlas' });
  expect(write?.prompts[0]?.isPersonalized).toBeFalsy();
});

test('the same text isn’t offered twice: the next template gets its turn', () => {
  // Both catch-up questions first yield a recap of Tidewatch, which is known but for its case. The
  // first fits no further template; the second also has "progress of", which makes "work for
  // Tidewatch" the subject. The last question has only a question mark as its subject and yields
  // nothing.
  const prompts = buildWritePrompts(
    group({
      write: ['write a recap of Tidewatch'],
      catch_up: ['Recap the progress in Tidewatch?', 'Recap the progress of work for Tidewatch!'],
      insights: ['Summarize it for ?'],
    }),
    getCuratedPrompts(t),
  );
  expect(prompts.slice(0, 2).map(({ label }) => label)).toEqual([
    'write a recap of Tidewatch',
    'Write a status update on work for Tidewatch',
  ]);
});

test('where there is room for fewer, the fullest stay, in their usual order', () => {
  const many = Array.from({ length: 12 }, (_, index) => `Question ${index}`);
  // Twelve questions are cut to ten, and the six for analyze get no curated ones added, so analyze
  // drops out. Research is named first here but comes last in the result, as in the order of
  // kinds.
  const grouped = group({ research: many, chat: many, status: many, analyze: many.slice(0, 6) });
  const chips = choose({ maxChips: 3, grouped });
  expect(chips.map(({ id, prompts }) => [id, prompts.length])).toEqual([
    ['chat', 10],
    ['status', 10],
    ['research', 10],
  ]);
});

test.each<[Partial<ChipChoice>, string]>([
  [{ phase: undefined }, ''],
  [{ maxChips: 0 }, ''],
  [{ maxChips: 2 }, 'chat prepare'],
  [{ phase: 'day0' }, 'chat prepare catch_up status write organize'],
  [{ phase: 'day1_6' }, 'chat prepare catch_up insights write organize'],
  [{ phase: 'day1_6', isConnectorless: true }, 'chat research write organize'],
])('%j offers "%s"', (choice, kinds) => {
  expect(choose(choice).map(({ id }) => id)).toEqual(kinds.split(' ').filter(Boolean));
});
