/*
 * Checks how edits to one record's fields overlap, end, and mix with values that arrive meanwhile.
 * Each test begins an edit, passes records through `applyTo` as a load would, then confirms or
 * undoes it.
 */
import { expect, test } from 'vitest';
import { PendingFields } from './pending-fields.ts';

const begin = (pending: PendingFields, record: object, fields: object) =>
  pending.begin([{ id: 'a', record, fields: { ...fields } }]);

test('an edit that fails takes back only itself', () => {
  const pending = new PendingFields();
  const record = { name: 'old', note: 'old' };
  const first = begin(pending, record, { name: 'first', note: 'first' });
  // Begins on the record as shown, yet the base of `name` stays "old", because the first edit has
  // already set it.
  const second = begin(pending, pending.applyTo('a', record), { name: 'second' });
  const shown = pending.applyTo('a', record);
  expect(shown).toEqual({ name: 'second', note: 'first' });
  const afterFirst = first.undo()('a', shown);
  // `name` shows "second" and not the undone "first", so only `note` falls back to its base.
  expect(afterFirst).toEqual({ name: 'second', note: 'old' });
  expect(second.undo()('a', afterFirst)).toEqual(record);
  expect(pending.isEmpty).toBe(true);
});

test('what arrives meanwhile shows when the edit fails, and has to be asked for when it does not', () => {
  const pending = new PendingFields();
  const refused = begin(pending, { name: 'old' }, { name: 'mine' });
  const shown = pending.applyTo('a', { name: 'theirs' });
  expect(shown).toEqual({ name: 'mine' });
  expect(refused.undo()('a', shown)).toEqual({ name: 'theirs' });

  const alone = begin(pending, { name: 'old' }, { name: 'mine' });
  // The edit's own value coming back doesn't contest it, unlike "theirs" below.
  pending.applyTo('a', { name: 'mine' });
  expect(alone.confirm()).toBe(true);
  const contested = begin(pending, { name: 'old' }, { name: 'mine' });
  pending.applyTo('a', { name: 'theirs' });
  expect(contested.confirm()).toBe(false);
});

test('an edit ends also while its record is away', () => {
  const pending = new PendingFields();
  const edit = begin(pending, {}, { name: 'mine' });
  // The base was undefined, so undo removes the field.
  expect(edit.undo()('a', { name: 'mine' })).toEqual({});
  const record = { name: 'back again' };
  expect(pending.applyTo('a', record)).toBe(record);
});
