/*
 * Pins down the rules for labels, icons, audiences and member records in `sharing-vocabulary.ts`.
 * The expected texts are the English ones, so these tests also depend on the translations that `t`
 * finds.
 */
import { expect, test } from 'vitest';
import type { StackSharingMember } from '#api/records/stack.ts';
import { Building, Globe, Lock, People, Share } from '#ui/design/icons/glyphs.ts';
import {
  accessLevelIcon,
  accessLevelLabel,
  linkAccessDescription,
  type ShareMember,
  shareAudienceOf,
  sortShareMembers,
  toMemberRef,
  toShareMember,
} from './sharing-vocabulary.ts';

const link = (tag: 'public' | 'team' | 'invited') => ({ '.tag': tag });

// Label and icon are worked out separately and need not tell the same story. In the second row the
// missing link gives 'Private', while three members give the `People` icon. In the fourth, public
// links are not allowed: the label treats the link as the team's, and the icon skips `Globe` and
// falls to `Lock` for one member.
test.each([
  ['Company', true, link('invited'), 1, true, Building],
  ['Private', false, undefined, 3, true, People],
  ['Public', false, link('public'), 1, true, Globe],
  ['Shared', false, link('public'), 1, false, Lock],
  ['Shared', false, link('team'), 1, true, Lock],
  ['Shared', false, link('invited'), 2, true, People],
  ['Private', false, link('invited'), 0, true, Share],
])(
  '%s: published %s, link %o, %i members, public links %s',
  (label, isPublished, level, count, mayBePublic, icon) => {
    const publishData = { is_published: isPublished };
    expect(accessLevelLabel(publishData, level, count, mayBePublic)).toBe(label);
    expect(accessLevelIcon(count, level, isPublished, mayBePublic)).toBe(icon);
  },
);

test('who can open a stack by its link', () => {
  // Being published raises 'invited' to 'team' but never narrows a public link.
  expect(shareAudienceOf({ is_published: true }, link('public'))).toBe('public');
  expect(shareAudienceOf({ is_published: true }, link('invited'))).toBe('team');
  expect(linkAccessDescription('public', 'write', 'Brightwater', false)).toBe(
    'Anyone at Brightwater can edit',
  );
  expect(linkAccessDescription('invited', 'read', undefined, true)).toBe(
    'Only those invited can view',
  );
});

test('members as the cloud has them', () => {
  const write = { '.tag': 'write' as const };
  // The second and third records have no permission on purpose: they have to come out as 'read',
  // not as owners or editors.
  const records: StackSharingMember[] = [
    { subject: { '.tag': 'unclaimed_email', unclaimed_email: 'a@b.example' }, permission: write },
    { subject: { '.tag': 'user', email: 'c@b.example', display_name: 'Cy', account_id: 'c' } },
    { subject: { '.tag': 'group', group_id: 'g', display_name: 'Ann’s group', member_count: 4 } },
    {
      subject: { '.tag': 'user', email: 'z@b.example', display_name: 'Zoe' },
      permission: { '.tag': 'owner' },
    },
  ];
  const members = records.map(toShareMember);
  expect(members[0]).toMatchObject({
    displayName: '',
    permission: 'write',
    isSameTeamAsOwner: false,
  });
  // Cy is named by account id although an email is there too. Zoe's record has no account id, so
  // the email has to do.
  expect(members.map(toMemberRef)).toEqual([
    { '.tag': 'email', email: 'a@b.example' },
    { '.tag': 'account_id', account_id: 'c' },
    { '.tag': 'group_id', group_id: 'g' },
    { '.tag': 'email', email: 'z@b.example' },
  ]);
  const namesOf = (list: ShareMember[]) => list.map(({ displayName }) => displayName);
  // Zoe leads as the only owner. The others follow by name, where the empty name of the unclaimed
  // email sorts before 'Ann’s group'.
  expect(namesOf(sortShareMembers(members))).toEqual(['Zoe', '', 'Ann’s group', 'Cy']);
});
