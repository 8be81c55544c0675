import { expect, test } from 'vitest';
import type { DraftVersion } from '#services/compose/contract.ts';
import { DraftVersions } from './draft-versions.ts';

test('users go between versions and lose nothing of what they wrote into them', async () => {
  let stored: DraftVersion[] = [];
  const service = {
    loadDraftVersions: async () => stored,
    saveDraftVersions: async (_: string, versions: DraftVersion[]) => {
      stored = structuredClone(versions);
    },
  };
  const open = () => new DraftVersions('chat', service);
  const versions = open();
  await versions.add({ answerId: 'a', before: '', markdown: '# Plan\n\nOne' });
  const second = {
    answerId: 'b',
    before: '# Plan\n\nOne, mine',
    markdown: '# Plan\n\nTwo\n\nMore',
  };
  await versions.add(second);
  await versions.add({ ...second, markdown: 'told again' });
  expect(stored.map(({ changeCount }) => changeCount)).toEqual([0, 2]);

  expect(versions.open('a', '# Plan\n\nTwo, mine')).toBe('# Plan\n\nOne, mine');
  expect(versions.state$.value.shownId).toBe('a');
  // A step back leads to the other one: what is written then belongs there.
  await versions.follow('# Plan\n\nTwo, mine');
  expect(versions.state$.value.shownId).toBe('b');
  expect(versions.open('a', 'Two, again')).toBe('# Plan\n\nOne, mine');

  const later = open();
  await later.follow('# Plan\n\nOne, mine');
  expect(later.state$.value.shownId).toBe('a');
  expect(later.open('b', '# Plan\n\nOne, mine')).toBe('Two, again');
  expect(later.open('gone', 'Two, again')).toBeUndefined();
});
