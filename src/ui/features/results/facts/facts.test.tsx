/*
 * Checks which facts a result's line shows and how they are worded, mostly by rendering the line
 * and reading the text of its parts. Where the text alone doesn't tell enough, such as the icon of
 * an age, the tests ask getMetadataField directly.
 */
import { expect, it } from 'vitest';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { ShownResult } from '../shown-result.ts';
import { sampleResults } from '../testing/sample-results.ts';
import { getMetadataField } from './metadata-field.ts';
import { ResultMetadataLine } from './result-metadata-line.tsx';

const samples = sampleResults();

/**
 * The line carries data-is-cut-off whether or not it is cut off, so the attribute finds it either
 * way. Each direct child is one fact; the dots between them come from the styles and aren't in the
 * text.
 */
const factsOf = async (result: ShownResult, props = {}) => {
  const { container } = await renderInTheme(<ResultMetadataLine result={result} {...props} />);
  const [line] = container.querySelectorAll('[data-is-cut-off]');
  return [...(line?.children ?? [])].map((fact) => fact.textContent);
};

it.each<[keyof typeof samples, string[]]>([
  ['task', ['Assigned to Amara Diallo', 'Atlas pricing', 'In review']],
  ['file', ['Finance › Approvals', 'Updated by Daniel Okafor']],
  ['localFile', ['home › … › Finance › 2027']],
  ['email', ['Sent by Élise Gagnon']],
  ['message', ['#pine-street']],
])('a %s tells %j beside its age', async (name, facts) => {
  // Spread last below, so that they replace the times of the sample: an age would change with the
  // day of the run.
  const ageless = { providerUpdateAtMs: null, providerCreatedAtMs: null };
  const { uuid = '', title = '' } = samples[name] ?? {};
  expect(await factsOf({ uuid, title, ...samples[name], ...ageless })).toEqual(facts);
});

it('a direct message names the others', async () => {
  const members = ['Maya', 'Ann', 'Ben', 'Cem', 'Eve'].map((displayName) => ({ displayName }));
  const talk = (count: number): ShownResult => ({
    uuid: 'dm',
    title: 'Lunch?',
    logicalType: 'message',
    channel: { type: { '.tag': 'channel_type_dm' }, members: members.slice(0, count) },
  });
  const currentUserNames = ['Maya'];
  // Maya is the user and is left out. Of five members four names remain, two are spelt out and 4 -
  // 2 = 2 are counted.
  expect(await factsOf(talk(2), { currentUserNames })).toEqual(['You and Ann']);
  expect(await factsOf(talk(4), { currentUserNames })).toEqual(['Ann, Ben and Cem']);
  expect(await factsOf(talk(5), { currentUserNames })).toEqual(['Ann, Ben and 2 others']);
});

it.each<[string, Partial<ShownResult>, boolean]>([
  ['a public one', { channel: { name: 'general', type: { '.tag': 'channel_type_public' } } }, true],
  ['one without a name', { channel: { type: { '.tag': 'channel_type_private' } } }, false],
  ['another kind', { channel: { name: 'x', type: { '.tag': 'channel_type_unset' } } }, false],
])('of channels %s shows: %j', (_, fields, isShown) => {
  const field = getMetadataField('channel', { uuid: '1', title: '', ...fields });
  expect(field !== undefined).toBe(isShown);
});

it('the age of a stack reads like a change, and stands out where others like it follow', async () => {
  // 300,000 milliseconds are five minutes.
  const changed: ShownResult = { uuid: '1', title: '', providerUpdateAtMs: Date.now() - 300_000 };
  const stack = { ...changed, brandedType: 'VeskStacksPage', id3p: 's' };
  expect(getMetadataField('updatedTimeAgo', stack)).toMatchObject({
    title: 'Updated 5 minutes ago',
  });
  // With Ann named just before, the age no longer says "Updated".
  const changedByAnn = { ...stack, lastModifier: { displayName: 'Ann' } };
  expect(await factsOf(changedByAnn)).toEqual(['Updated by Ann', '5 minutes ago']);
  expect(getMetadataField('updatedTimeAgo', changed, { isHighlighted: true })).toMatchObject({
    title: '5 minutes ago',
    icon: 'clock',
  });
});
