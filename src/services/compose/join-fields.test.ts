/*
 * Checks that `joinFields` merges two changed texts of a template against the state they came
 * from.
 */
import { expect, test } from 'vitest';
import { createLastSaveRules } from '#services/assist-data/last-save-rules.ts';
import type { AssistCustomTemplate } from './contract.ts';
import { joinFields } from './join-fields.ts';

test('clauses that were added to a template at home and at work are both there', () => {
  const rules = joinFields(createLastSaveRules<AssistCustomTemplate>());
  const write = (templateContent: string): AssistCustomTemplate => ({
    id: 't',
    dataId: 'key',
    name: 'Deed',
    description: '',
    sources: [],
    templateContent,
  });
  // Against the base, this side has added to the second clause and `theirs` to the first.
  const mine = {
    item: write('One.\n\nTwo. Here.'),
    isUnsent: true,
    bases: [write('One.\n\nTwo.')],
  };
  const theirs = write('One. There.\n\nTwo.');
  const joined = rules.meet(mine, theirs, true);
  expect(joined).toMatchObject({
    item: { templateContent: 'One. There.\n\nTwo. Here.' },
    isUnsent: true,
  });
  // `theirs` is the base by now, so meeting it again adds nothing twice.
  expect(rules.meet(joined, theirs, true).item).toEqual(joined.item);
});
