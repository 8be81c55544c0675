/*
 * Takes a form through toWorkflow and back, and joins two sets of changes that began with the same
 * loaded form.
 */
import { expect, test } from 'vitest';
import { emptyForm, toFormValues, toWorkflow } from './form-values.ts';
import { joinFormValues } from './join-form-values.ts';

test('a form comes back as it was filled in, and leaves alone what it doesn’t show', () => {
  const values = { ...emptyForm, name: 'Scout', greeting: 'Hello!', sources: ['a'], theme: 3 };
  // Only four of the six steps are there, and one is null: toWorkflow has to supply the rest. The
  // greeting replaces 'Old' under step1, the key that is found, while a, b, c and later survive.
  const loaded = [{ a: 1 }, null, { b: 2 }, { step1: { prompt: 'Old', c: 3 }, later: {} }];
  const workflow = toWorkflow(values, loaded);
  expect(workflow).toMatchObject([
    { a: 1 },
    { type: 'auto' },
    { b: 2 },
    { step1: { prompt: 'Hello!', c: 3 }, later: {} },
    { sources: ['a'] },
    { name: 'Scout', theme: '3', publish: 'private' },
  ]);
  expect(toFormValues(workflow)).toEqual(values);
  expect(toFormValues(toWorkflow(emptyForm))).toEqual(emptyForm);
});

test('a form that was published on two machines has what was changed on both', () => {
  const loaded = { ...emptyForm, name: 'Scout', prompt: 'Find\nTell', sources: ['a', 'b'] };
  const own = { ...loaded, prompt: 'Find all\nTell', sources: ['b', 'c'], canSearch: false };
  const published = {
    ...loaded,
    name: 'Finder',
    prompt: 'Find soon\nTell\nAsk',
    sources: ['a', 'b', 'd'],
  };
  // Own changes drop 'a' and add 'c', published ones add 'd': 'b', 'd', 'c' remain. Both sides
  // changed the first prompt line, so 'Find all' takes its place and 'Find soon' goes to the end.
  expect(joinFormValues(loaded, own, published)).toEqual({
    ...loaded,
    name: 'Finder',
    prompt: 'Find all\nTell\nAsk\nFind soon',
    sources: ['b', 'd', 'c'],
    canSearch: false,
  });
});
