import { t } from '#i18n/i18n.ts';
import type { ShareMember } from '#ui/features/stacks/entry.ts';

/** Between the addresses of a pasted list: from a mail, or the cells of a table. */
export const emailSeparatorPattern = /[\s,;]/;

/** Names around the addresses are left out: "Ada Quist <ada@example.com>, …". Each address once. */
export function parseEmailInvitees(text: string): ShareMember[] {
  const addresses = text
    .split(/[\s,;<>()"]+/)
    .map((part) => part.replace(/^mailto:/i, '').replace(/[.:]+$/, ''))
    .filter((part) => /^[^@]+@[^@]+$/.test(part));
  const byKey = new Map(addresses.map((email) => [email.toLowerCase(), email]));
  return [...byKey.values()].map((email) => ({ '.tag': 'user', email }));
}

/** The same for the same person or group, however it came to be known. */
export function shareMemberKey(member: ShareMember): string {
  if (member['.tag'] === 'group') return `group:${member.groupId}`;
  return `user:${member.email.toLowerCase() || member.hvkAccountId}`;
}

export function isSameShareMember(one: ShareMember, other: ShareMember): boolean {
  return shareMemberKey(one) === shareMemberKey(other);
}

export function nameOfShareMember(member: ShareMember): string {
  return member.displayName || (member['.tag'] === 'user' ? member.email : '');
}

/** An address, unless it stands for the name already; or how many people a group has. */
export function detailOfShareMember(member: ShareMember): string {
  if (member['.tag'] === 'user') return member.displayName ? member.email : '';
  return t('sharing_group_subtitle', {
    accessLevel: t('company_accesslevel'),
    memberCount: t('num_members', { count: member.memberCount }),
  });
}

/** The list with these put in place of what it has of them, or at its end. */
export function withShareMembers(
  members: readonly ShareMember[],
  changed: readonly ShareMember[],
): ShareMember[] {
  const byKey = new Map(members.map((member) => [shareMemberKey(member), member]));
  for (const member of changed) byKey.set(shareMemberKey(member), member);
  return [...byKey.values()];
}
