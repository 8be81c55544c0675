import { useEffect, useRef, useState } from 'react';
import type { Stack, StackSharedLink } from '#api/records/stack.ts';
import type { StackReference } from '#api/routes/stacks.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import {
  isPublishedStack,
  isReferenceContainerStack,
  membersOf,
  type StackAudience,
} from '#stack-model/stack.ts';
import {
  fromPermissionTag,
  linkPermissionFromTag,
  listedMembersKey,
  listStackMembersV2,
  refreshStackLists,
  type ShareMember,
  type SharePermission,
  shareAudienceOf,
  sortShareMembers,
  stackDetails,
  toAccessLevelTag,
  toMemberRef,
  toPermissionTag,
  toShareMember,
  useShareModalMembers,
} from '#ui/features/stacks/entry.ts';
import { isSameShareMember, withShareMembers } from '../typeahead/invitees.ts';

/** Who has a stack, and what its link is good for. */
export interface StackShareInfo {
  /** Everybody who has the stack, owners first. */
  members: readonly ShareMember[];
  /** What the user may do with the stack. */
  permission: SharePermission;
  accessLevel: StackAudience;
  linkPermission: 'read' | 'write';
  /** The whole company sees it: its link can't be for fewer or more people, nor for editing. */
  isCompanyStack: boolean;
  /** The stack is a container of references: its link can't be for editing. */
  isRcStack: boolean;
}

/** What the user changes of a link: for whom it is, or what they may do. */
export type LinkChange = { audience: StackAudience } | { permission: 'read' | 'write' };

export interface MemberEntry {
  member: ShareMember;
  permission: SharePermission;
}

/**
 * Who has the stack while its dialog is open, and how to change that. The changes answer whether the
 * cloud has taken them; the dialog shows them from then on.
 */
export function useStackSharing(stack: Stack, useV2: boolean) {
  const { sharing_id: sharingId } = stack;
  /** Until more is known, what the stack itself tells counts. */
  const knownMembers = membersOf(stack).map(toShareMember);
  const knownLink = stack.sharing_data?.shared_link ?? {};
  const [members = knownMembers, setMembers] = useState<ShareMember[]>();
  const [link = knownLink, setLink] = useState<StackSharedLink>();
  /** By the user: what the cloud was asked before is older. */
  const isLinkChanged = useRef(false);
  const loading = useShareModalMembers({
    sharingId,
    isOpen: true,
    useV2Apis: useV2,
    onSeed(loaded, sharedLink) {
      if (loaded) setMembers(loaded.map(toShareMember));
      if (sharedLink && !isLinkChanged.current) setLink(sharedLink);
    },
  });

  // Others may share the stack while the dialog is open.
  const { lookAgain } = loading;
  const news = JSON.stringify(stack.sharing_data);
  const lastNews = useRef(news);
  useEffect(() => {
    if (lastNews.current === news) return;
    lastNews.current = news;
    isLinkChanged.current = false;
    void lookAgain();
  }, [news, lookAgain]);

  const stackInfo: StackShareInfo = {
    members: sortShareMembers(members),
    // A stack that is only being made is the user's.
    permission: stack.permission ? fromPermissionTag(stack.permission) : 'owner',
    accessLevel: shareAudienceOf(stack.publish_data, link.access_level),
    linkPermission: linkPermissionFromTag(link.permission),
    isCompanyStack: isPublishedStack(stack),
    isRcStack: isReferenceContainerStack(stack),
  };

  async function change(name: string, send: (reference: StackReference) => Promise<void>) {
    try {
      await send(referenceOf(stack, useV2));
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), name);
      return false;
    }
    refreshElsewhere(sharingId);
    return true;
  }

  const share = (entries: readonly MemberEntry[], notify: boolean, message: string) =>
    change('Failed to share stack', async (reference) => {
      if (!notify && useV2) await requireMembers(sharingId, entries);
      const answer = await addOrUpdateSharingMembers(reference, entries, notify, message);
      loading.markLocalMutation();
      setMembers((before = knownMembers) => withShareMembers(before, answer));
    });

  const revoke = (member: ShareMember) =>
    change('Failed to remove a member of a stack', async (reference) => {
      const argument = { ...reference, members: [toMemberRef(member)] };
      await getp('hvk-api').callApiV2('stacksRemoveStackSharingMembers', argument);
      loading.markLocalMutation();
      setMembers((before = knownMembers) =>
        before.filter((one) => !isSameShareMember(one, member)),
      );
    });

  const changeLink = (wish: LinkChange) =>
    change('Failed to change the link of a stack', async (reference) => {
      // The cloud takes both together. Whoever lets readers edit must not open what a colleague has just closed.
      const current = useV2 ? await listStackMembersV2({ stackId: sharingId }) : undefined;
      const { access_level, permission } = current?.sharedLink ?? link;
      const audience = shareAudienceOf(stack.publish_data, access_level);
      const next = { audience, permission: linkPermissionFromTag(permission), ...wish };
      const answer = await getp('hvk-api').callApiV2('stacksCreateOrUpdateStackSharedLink', {
        ...reference,
        access_level: toAccessLevelTag(next.audience),
        permission: { '.tag': next.permission },
      });
      isLinkChanged.current = true;
      setLink((before = knownLink) => ({ ...before, ...answer.shared_link }));
    });

  return { stackInfo, loading, share, revoke, changeLink };
}

/**
 * The cloud adds whom it doesn't have: somebody whom a colleague has just taken out must not come back because
 * their right is changed.
 */
async function requireMembers(
  stackId: string | undefined,
  entries: readonly MemberEntry[],
): Promise<void> {
  const { members, nextCursor } = await listStackMembersV2({ stackId });
  const current = members.map(toShareMember);
  const isThere = ({ member }: MemberEntry) =>
    current.some((one) => isSameShareMember(one, member));
  if (!nextCursor && !entries.every(isThere)) throw new Error('They no longer have the stack');
}

/** Answers all whom the cloud names then. */
export async function addOrUpdateSharingMembers(
  reference: StackReference,
  entries: readonly MemberEntry[],
  notify: boolean,
  message: string,
): Promise<ShareMember[]> {
  const { members = [] } = await getp('hvk-api').callApiV2('stacksAddOrUpdateStackSharingMembers', {
    ...reference,
    members: entries.map(({ member, permission }) => ({
      subject_ref: toMemberRef(member),
      permission: toPermissionTag(permission),
    })),
    notify,
    message,
  });
  return members.map(toShareMember);
}

/** Fails for a stack that the cloud doesn't have yet. */
export function referenceOf({ sharing_id, namespace_id }: Stack, useV2: boolean): StackReference {
  if (sharing_id && (useV2 || !namespace_id)) return { stack_id: sharing_id };
  if (!namespace_id) throw new Error('The stack has no id yet');
  return { namespace_id };
}

/** Pages and lists tell who has the stack, too. */
function refreshElsewhere(shareId: string | undefined): void {
  if (shareId) void stackDetails.invalidateStackCaches(shareId);
  void refreshStackLists(stackDetails.client);
  void stackDetails.client.invalidateQueries({ queryKey: listedMembersKey });
}
