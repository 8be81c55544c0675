/*
 * Manages who can reach a stack: its members, its shared link, and requests and invitations by
 * e-mail. Members arrive as addresses, accounts or groups and are first reduced to people by
 * e-mail address or groups by id, so that they can be compared. Changes to members and link go
 * through desk.change without touching the stack, followed by desk.tell. What concerns one user
 * alone, such as having left, goes into that user's own record through changeOwn.
 */
import type { StackSubjectReference } from '#api/records/stack.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { sendMail } from '../routes/mailbox.ts';
import { fullNameOf } from '../sample-team.ts';
import { pageOf } from '../server/page-of.ts';
import { groups } from '../workspace/groups.ts';
import { findPersonById } from '../workspace/people.ts';
import { allowsPublicLinks } from './stack-access.ts';
import { referencedStackId, StackDesk } from './stack-desk.ts';
import { type LinkAccess, type StackMember, StackRecords, stackNotFound } from './stack-record.ts';

/**
 * The size of a page when members are listed; a cursor leads to the next one.
 */
const membersPerPage = 50;

/** Who has a stack, and who may have it. */
export const sharingRoutes: RouteHandlers = {
  stacksV2ListStackMembers({ stack_id, cursor }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(stack_id, 'read');
    // Who only has the link sees the stack, but not who else is there.
    if (!desk.access(stack)?.isMember) throw new CloudError('members_not_visible');
    const { page, next } = pageOf(desk.members(stack), cursor, membersPerPage);
    return {
      members: page,
      shared_link: desk.link(stack),
      ...(next && { next_cursor: next }),
    };
  },

  /** Stacks that the user can't see are left out. */
  stacksV2BatchGetStackMembers({ stack_ids, limit }, context) {
    const desk = new StackDesk(context);
    // Searched instead of opening each stack, as one that is out of reach would otherwise fail the
    // whole request. Without a limit, slice returns the full list of visible members.
    const visible = [...desk.list(), ...desk.published()];
    return {
      stacks: stack_ids.flatMap((id) => {
        const stack = visible.find(({ sharingId }) => sharingId === id);
        return stack ? [{ stack_id: id, members: desk.visibleMembers(stack).slice(0, limit) }] : [];
      }),
    };
  },

  stacksAddOrUpdateStackSharingMembers({ members, notify, message, ...reference }, context) {
    checkArgument(Array.isArray(members), 'members must be a list');
    const desk = new StackDesk(context);
    const stack = desk.open(referencedStackId(reference), 'write');
    // A copy, so the opened record keeps its old members until desk.change gets the new list.
    const changed = [...stack.members];
    for (const { subject_ref, permission } of members) {
      const subject = subjectOf(subject_ref);
      // Compared by address, so the owner is recognised whether the request names their account or
      // their e-mail.
      const isOwner =
        subject.kind === 'person' && findPersonById(stack.owner)?.email === subject.email;
      if (isOwner || permission?.['.tag'] === 'owner') throw new CloudError('owner_is_fixed');
      // Anything other than "write" means reading, a missing permission included.
      const member: StackMember = {
        subject,
        permission: permission?.['.tag'] === 'write' ? 'write' : 'read',
        addedMs: Date.now(),
      };
      // A known member is replaced in place and keeps the date they were first added. Only new
      // ones are welcomed back, and for a group that means each person in it.
      const at = changed.findIndex((known) => isSame(known.subject, subject));
      if (at < 0) {
        changed.push(member);
        for (const email of emailsOf(subject)) desk.welcomeBack(stack, email);
      } else changed[at] = { ...member, addedMs: changed[at]?.addedMs ?? member.addedMs };
    }
    // Leaves the touches flag off, the one that the item route fills from
    // update_last_modified_time: sharing isn't an edit of the content.
    const shared = desk.change({ ...stack, members: changed }, { touches: false });
    desk.tell(shared);
    if (notify) {
      const invitation = { stack: stack.sharingId, members, message };
      // Kept under the account of the one who invites, not of those invited.
      context.store.records('stack-invitation', context.user.accountId).append([invitation]);
      // Groups are spread into their people, and the set makes sure that someone named both
      // directly and through a group gets one e-mail.
      const invited = members.flatMap(({ subject_ref }) => emailsOf(subjectOf(subject_ref)));
      for (const to of new Set(invited)) {
        sendMail(context, {
          to,
          subject: `${fullNameOf(context.user)} shares “${stack.data.name}” with you`,
          text: message || 'It is among your stacks now.',
          link: { address: desk.link(stack).url ?? '', label: 'Open the stack' },
        });
      }
    }
    return { members: desk.members(shared) };
  },

  /** Everybody may take themselves out. */
  stacksRemoveStackSharingMembers({ members, ...reference }, context) {
    checkArgument(Array.isArray(members), 'members must be a list');
    const desk = new StackDesk(context);
    const subjects = members.map(subjectOf);
    // True for an empty list as well, which then needs just the right to read but ends in
    // "not_a_member" below, as nobody is removed.
    const isLeaving = subjects.every(
      (subject) => subject.kind === 'person' && subject.email === context.user.email,
    );
    // Leaving takes no more than the right to see the stack; removing anybody else takes the right
    // to write.
    const stack = desk.open(referencedStackId(reference), isLeaving ? 'read' : 'write');
    const left = stack.members.filter(
      (member) => !subjects.some((subject) => isSame(member.subject, subject)),
    );
    // Fails only if none of those named was a member. If some were, they are removed and the rest
    // is passed over.
    if (left.length === stack.members.length) throw new CloudError('not_a_member');
    desk.change({ ...stack, members: left }, { touches: false });
    // Gets the record from before the change, which still lists those who were removed.
    desk.tell(stack);
    // They may still have it through a group.
    if (isLeaving) {
      desk.changeOwn(stack, { visitedMs: undefined, hasLeft: true, isPinned: false });
    }
    return {};
  },

  // For someone who has the stack without being named as a member, for instance through a link.
  // The stack stays unchanged: the user's own record notes that they left and loses the pin.
  stacksRemoveVisitorAccess({ sharing_id }, context) {
    const desk = new StackDesk(context);
    const stack = desk.open(sharing_id, 'read');
    if (desk.access(stack)?.permission === 'owner') throw new CloudError('owner_is_fixed');
    desk.changeOwn(stack, { hasLeft: true, isPinned: false });
    return {};
  },

  stacksCreateOrUpdateStackSharedLink({ access_level, permission, ...reference }, context) {
    const access = access_level?.['.tag'];
    checkArgument(isLinkAccess(access), 'access_level must be "invited", "team" or "public"');
    if (access === 'public' && !allowsPublicLinks(context)) {
      throw new CloudError('public_links_disabled');
    }
    const desk = new StackDesk(context);
    const stack = desk.open(referencedStackId(reference), 'write');
    // The new link replaces the old one as a whole, so a request without a permission brings it
    // back to reading.
    const link = {
      access,
      permission: permission?.['.tag'] === 'write' ? 'write' : 'read',
    } as const;
    const changed = desk.change({ ...stack, link }, { touches: false });
    // Gets both states, as a new access level can change who has the stack.
    desk.tell(stack, changed);
    return { shared_link: desk.link(changed) };
  },

  stacksGetPublicSharingStatus: (_, context) => ({ status: allowsPublicLinks(context) }),

  /** The owner gets an e-mail. */
  stacksSendAccessRequestNotification({ stack_id, message = '' }, context) {
    const { store, user } = context;
    // Looked up directly and not through desk.open, which demands a permission that the person
    // asking doesn't have yet.
    const stack = new StackRecords(store).find(stack_id);
    if (!stack) throw stackNotFound();
    const request = { stack: stack.sharingId, from: user.email, message };
    // Filed under the owner's account, since the owner is the one to decide.
    store.records('access-request', stack.owner).append([request]);
    sendMail(context, {
      to: findPersonById(stack.owner)?.email ?? '',
      subject: `${fullNameOf(user)} would like to see “${stack.data.name}”`,
      text: message || `Share it with ${user.email} if they may.`,
      link: { address: new StackDesk(context).link(stack).url ?? '', label: 'Open the stack' },
    });
    return {};
  },
};

/**
 * Guards the type as well: once it holds, access can be stored in the record without a cast.
 */
function isLinkAccess(tag: unknown): tag is LinkAccess {
  return tag === 'public' || tag === 'team' || tag === 'invited';
}

/**
 * Reduces the three ways to name a member to two kinds. An account becomes its e-mail address, so
 * naming a person by account or by address gives the same subject. Unknown accounts and groups are
 * refused.
 */
function subjectOf(reference: StackSubjectReference): StackMember['subject'] {
  switch (reference?.['.tag']) {
    case 'email':
      // Just the rough form is checked: one @ with something on either side and no spaces. Lower
      // case is needed because addresses are compared exactly later on.
      checkArgument(/^[^\s@]+@[^\s@]+$/.test(reference.email), 'email must be an address');
      return { kind: 'person', email: reference.email.toLowerCase() };
    case 'account_id': {
      const person = findPersonById(reference.account_id);
      if (!person) throw new CloudError('unknown_account');
      return { kind: 'person', email: person.email };
    }
    case 'group_id':
      if (!groups.some(({ id }) => id === reference.group_id))
        throw new CloudError('unknown_group');
      return { kind: 'group', id: reference.group_id };
    default:
      throw new CloudError('bad_request', 400, {
        reason: 'A member is an address, account or group',
      });
  }
}

/**
 * A group that isn't found counts as having no people.
 */
function emailsOf(subject: StackMember['subject']): readonly string[] {
  if (subject.kind === 'person') return [subject.email];
  return groups.find(({ id }) => id === subject.id)?.members.map(({ email }) => email) ?? [];
}

/**
 * Compares the texts, so it depends on the order of the properties: kind has to come first, then
 * email or id, as subjectOf builds them. A subject put together in another order would never
 * match.
 */
function isSame(one: StackMember['subject'], other: StackMember['subject']): boolean {
  return JSON.stringify(one) === JSON.stringify(other);
}
