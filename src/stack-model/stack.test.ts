/*
 * Checks the stack helpers on small hand-made records: permissions and looks, membership, links,
 * joined lists, analytics, and edits shown before the cloud confirms them. The records hold just
 * the fields a case needs, which also shows that the helpers cope with missing ones. Where a test
 * uses toBe on a list, the same array must come back, not an equal copy.
 */
import { expect, test } from 'vitest';
import type { Stack, StackSharingMember } from '#api/records/stack.ts';
import {
  canEditStack,
  hasPlainHeader,
  isDirectMemberEmail,
  isStackDetailPath,
  isStackOfShareId,
  isValidHexColor,
  mergePublishedStacks,
  stackLogoUrl,
} from './stack.ts';
import { stackAnalyticsProperties } from './stack-analytics.ts';
import { withStackData } from './stack-data-updates.ts';
import {
  changedShortcutFields,
  itemFieldUpdates,
  permittedEdit,
  withItemEdits,
} from './stack-edits.ts';

/**
 * The address has a capital letter while the tests ask for it in lower case, so the lookup must
 * ignore case.
 */
const ada = (added_time_ms: number): StackSharingMember => ({
  subject: { '.tag': 'user', email: 'Ada@example.com', added_time_ms },
  permission: { '.tag': 'read' },
});

test('what is absent is allowed, what is cleared is gone', () => {
  // A missing stack and a missing permission both count as editable; only a permission that says
  // read forbids it.
  expect([undefined, {}, { permission: { '.tag': 'read' } } as Stack].map(canEditStack)).toEqual([
    true,
    true,
    false,
  ]);
  const header = (color_index: number): Stack => ({ stack_data: { color_index } });
  // Index 0 is a colour like others, so a check for truth in the helper would fail here.
  expect([header(17), header(0)].map(hasPlainHeader)).toEqual([true, false]);
  // The logo has an address, but an active time of 0 means that it isn't in use.
  expect(stackLogoUrl({ stack_data: { logo: { url: 'x', active_since_ms: 0 } } })).toBeUndefined();
  const colors = ['#fff', '#A0b1C2', '#ffff', 'fff', ''];
  // Three or six digits after the hash pass; four digits, or none of the hash, don't.
  expect(colors.filter(isValidHexColor)).toEqual(['#fff', '#A0b1C2']);
});

test('who came by the link or through a group is no direct member', () => {
  const stack = { sharing_data: { members: [ada(0)] } };
  // An added time of 0 marks somebody who wasn't added in person; 5 below makes the same member a
  // direct one.
  expect(isDirectMemberEmail(stack, 'ada@example.com')).toBe(false);
  expect(isDirectMemberEmail({ sharing_data: { members: [ada(5)] } }, 'ada@example.com')).toBe(
    true,
  );
  // In a container of this type the added time doesn't matter: the member with 0 counts as direct.
  const container = { ...stack, sharing_type: { '.tag': 'reference_container' } } as const;
  expect(isDirectMemberEmail(container, 'ada@example.com')).toBe(true);
});

test('a stack is found by the last segment of its link', () => {
  const stack = { sharing_data: { shared_link: { url: 'https://x.example/stacks/abc' } } };
  // The link ends in "bc" too, but only the whole segment "abc" may match, and an empty id matches
  // nothing.
  expect(['abc', 'bc', ''].map((id) => isStackOfShareId(stack, id))).toEqual([true, false, false]);
  const paths = ['/stacks/abc', '/embed/stacks/abc/items', '/stacks/', '/e/stacks/abc', '/stacks'];
  // Only the first two pass: the others lack an id after the slash or have a different prefix.
  expect(paths.filter(isStackDetailPath)).toEqual(paths.slice(0, 2));
});

test('lists of published stacks are joined without doubles', () => {
  const own = [{ namespace_id: '1', sharing_id: 'a' }, { namespace_id: '2' }];
  const published = [
    { namespace_id: '3' },
    { namespace_id: '1', sharing_id: 'b', publish_data: { is_published: true } },
  ];
  // With no stacks of one's own the published list itself comes back, not a copy.
  expect(mergePublishedStacks([], published)).toBe(published);
  // Stack 1 is in both lists: its published record wins, with sharing id b, and own stacks that
  // aren't published follow at the end.
  expect(mergePublishedStacks(own, published)).toEqual([published[0], published[1], own[1]]);
});

test('product events count the others and at least one section', () => {
  const members = [ada(1), ada(2)];
  const alone = stackAnalyticsProperties({ permission: { '.tag': 'owner' } });
  // Without stack data one section is counted, whereas section data that lists no sections gives 0
  // below.
  expect(alone).toMatchObject({ numSections: 1, numSharedUsers: 0, isShared: false, stackId: '' });
  const shared = stackAnalyticsProperties({
    sharing_data: { members },
    stack_data: { section_data: {} },
  });
  expect(shared).toMatchObject({ numSections: 0, numSharedUsers: 1, isShared: true });
});

test('changes of a stack show at once, in their order, and leave the rest', () => {
  const stack = { stack_data: { emoji: 'x', archive_data: { is_archived: true, by: 'me' } } };
  // The two names show that the later update wins and is trimmed. The last two entries must change
  // nothing in the stack data and must not throw.
  const updates = [
    { '.tag': 'name_update', name_update: ' One ' },
    { '.tag': 'name_update', name_update: ' Two ' },
    { '.tag': 'archive_update', is_archived: false },
    { '.tag': 'section_data_update', sections: [{ id: 'a' }] },
    { '.tag': 'agent_schedule_update', cron_expression: '* *', enabled: true },
    { '.tag': 'banner_update', content_base64: '…' },
    { '.tag': 'from a newer server' },
  ].map((field) => ({ field }));
  // The archive data is merged, so "by" survives. toEqual treats an undefined property like a
  // missing one, so the interval may be either.
  expect(withStackData(stack, updates).stack_data).toEqual({
    name: 'Two',
    emoji: 'x',
    archive_data: { is_archived: false, by: 'me' },
    section_data: { sections: [{ id: 'a' }] },
    agent_schedule: { cron_expression: '* *', heartbeat_interval_sec: undefined, enabled: true },
  });
});

test('an edit clears names, never an address or a key, and no note of somebody else', () => {
  const edit = {
    api_file_id: '1',
    url: '',
    sort_key: '',
    custom_name: '',
    metadata_title: 'T',
    description: { content: 'note', creator_email: 'ada@example.com' },
  };
  // The note belongs to ada, so it is dropped for bo, while the rest of the edit stays.
  const allowed = permittedEdit(edit, 'bo@example.com');
  // The empty url and sort key yield no update, but the empty custom name does, because that is
  // how a name is cleared.
  expect(itemFieldUpdates(allowed)).toEqual([
    { item_field: { '.tag': 'custom_name_update', custom_name_update: '' } },
    { item_field: { '.tag': 'metadata_title_update', metadata_title_update: 'T' } },
  ]);
  expect(itemFieldUpdates(permittedEdit(edit, 'ada@example.com'))[0]?.item_field).toMatchObject({
    '.tag': 'description_update',
    content: 'note',
  });
  const item = {
    '.tag': 'shortcut',
    api_file_id: '1',
    url: 'u',
    sort_key: 'a0',
    metadata_title: 'T',
  };
  // The title equals the item's, and an empty custom name equals an absent one, so only the id
  // remains.
  expect(changedShortcutFields(allowed, item)).toEqual({ api_file_id: '1' });
  const items = [item];
  expect(withItemEdits(items, [allowed], 5)).toEqual([{ ...item, custom_name: '', hlc_micros: 5 }]);
  // No item has id 2, so the same array is returned.
  expect(withItemEdits(items, [{ api_file_id: '2', url: 'v' }], 5)).toBe(items);
});
