/*
 * Pins down how a row of the cloud's list becomes a stack and how the user's own record is merged
 * into it. Both results are plain objects, so they are compared by the fields that matter.
 */
import { expect, test } from 'vitest';
import type { Stack } from '#api/records/stack.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { adaptStackListItem, withOwnRecord } from './list-item.ts';

// The expected share addresses begin with this origin, so it is set before a row is adapted.
setCloudOrigin('https://vesk.example');

test('a row is a stack that can be opened, shared and counted', () => {
  const stack = adaptStackListItem({
    stack_id: 's',
    title: 'Plans',
    item_count: 0,
    last_modified_time_utc_ms: 1999,
    header_appearance: { background_url: 'https://vesk.example/cover' },
  });
  // 1999 milliseconds are rounded down to 1 second, and a count of 0 is kept, since only undefined
  // leaves the count out.
  expect(stack).toMatchObject({
    sharing_id: 's',
    item_count: { count: 0 },
    last_modified_time_utc_sec: 1,
    sharing_data: { shared_link: { url: 'https://vesk.example/stacks/s' } },
    stack_data: { banner: { url: 'https://vesk.example/cover' } },
  });
  // The id doubles as namespace only for the one sharing type below; a row without a type gets
  // none.
  expect(stack.namespace_id).toBeUndefined();
  const container = adaptStackListItem({ stack_id: 't', sharing_type: { '.tag': 'tamsel' } });
  expect(container.namespace_id).toBe('t');
  expect(() => adaptStackListItem({ title: 'Lost' })).toThrow('missing stack_id');
});

test('the user’s own copy adds what the list leaves out, and no older name', () => {
  const own: Stack = {
    sharing_id: 's',
    namespace_id: 'ns',
    stack_data: { name: 'Old', color_index: 3 },
    sharing_data: { shared_link: { url: 'https://vesk.example/real' } },
  };
  const row = adaptStackListItem({ stack_id: 's', title: 'New' });
  // The row wins for the name, while the colour 3 survives because the row has none. For the link
  // it is the other way round: the stored address replaces the one built from the id.
  expect(withOwnRecord(row, own)).toMatchObject({
    namespace_id: 'ns',
    stack_data: { name: 'New', color_index: 3 },
    sharing_data: { shared_link: { url: 'https://vesk.example/real' } },
  });
});
