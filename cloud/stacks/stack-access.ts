import type { RequestContext } from '../request-context.ts';
import { groups } from '../workspace/groups.ts';
import { findPersonById } from '../workspace/people.ts';
import type { StackMember, StackRecord } from './stack-record.ts';

export type Permission = 'owner' | 'write' | 'read';

export interface StackAccess {
  permission: Permission;
  /** Whether they were invited, themselves or with a group. Others came by a link. */
  isMember: boolean;
}

/** What somebody may do with a stack. Without an account: strangers, who only have public links. */
export function accessOf(stack: StackRecord, accountId?: string): StackAccess | undefined {
  if (accountId && stack.owner === accountId) return { permission: 'owner', isMember: true };
  const email = accountId && findPersonById(accountId)?.email;
  const memberships = email ? stack.members.filter((member) => includes(member, email)) : [];
  const permissions: Permission[] = memberships.map(({ permission }) => permission);
  // All accounts of this cloud are of one team.
  const { access, permission } = stack.link;
  if (access === 'public' || (access === 'team' && accountId)) {
    permissions.push(accountId ? permission : 'read');
  }
  if (stack.published && accountId) permissions.push('read');
  if (permissions.length === 0) return undefined;
  return {
    permission: permissions.includes('write') ? 'write' : 'read',
    isMember: memberships.length > 0,
  };
}

/** The team's administrators decide. */
export function allowsPublicLinks({
  store,
  team,
}: Pick<RequestContext, 'store' | 'team'>): boolean {
  return store.records<boolean>('public-stack-links', team.id).get('')?.value ?? true;
}

export function allows(permission: Permission, needed: Permission): boolean {
  const order: Permission[] = ['read', 'write', 'owner'];
  return order.indexOf(permission) >= order.indexOf(needed);
}

function includes({ subject }: StackMember, email: string): boolean {
  if (subject.kind === 'person') return subject.email.toLowerCase() === email.toLowerCase();
  const group = groups.find(({ id }) => id === subject.id);
  return group?.members.some((person) => person.email === email) ?? false;
}
