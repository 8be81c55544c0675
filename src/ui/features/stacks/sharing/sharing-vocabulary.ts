/*
 * Translates between the sharing records of the cloud and what the sharing UI shows: members,
 * permissions, audiences, and their labels and icons. Records come in through `toShareMember` and
 * `fromPermissionTag`, and go back out as references and tags through `toMemberRef`,
 * `toPermissionTag` and `toAccessLevelTag`. The wording of audiences passes through
 * `allowedAudience`, so that a public link reads as a team link where public links are not
 * allowed. The functions keep no state and leave their arguments unchanged.
 */
import type {
  Stack,
  StackPermission,
  StackSharedLink,
  StackSharingMember,
  StackSubjectReference,
} from '#api/records/stack.ts';
import type { Tagged } from '#api/records/tagged.ts';
import { t } from '#i18n/i18n.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { type StackAudience, stackAudienceOf } from '#stack-model/stack.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Building, Globe, Lock, People, Share } from '#ui/design/icons/glyphs.ts';
import type { GroupInvitee, UserInvitee } from '../members/sharing-invitees.ts';

export type SharePermission = StackPermission['.tag'];

/** Somebody who has a stack, or could get it: those have neither permission nor team yet. */
export type ShareMember = (
  | (Pick<UserInvitee, '.tag' | 'email'> & Partial<UserInvitee>)
  | (Omit<GroupInvitee, 'sortKey'> & Partial<GroupInvitee>)
) & { permission?: SharePermission; isSameTeamAsOwner?: boolean };

type AccessLevel = StackSharedLink['access_level'];

/**
 * Everything that is neither 'owner' nor 'write' is labelled as view only.
 */
export function permissionLabel(permission: SharePermission): string {
  if (permission === 'owner') return t('owner');
  return permission === 'write' ? t('can_edit') : t('can_view');
}

/** Whether somebody may share the stack and change who has it. */
export function isEditorPermission(permission: SharePermission | undefined): boolean {
  return permission === 'owner' || permission === 'write';
}

/**
 * A missing or unfamiliar tag becomes 'read', the least permission, so a record that can't be
 * understood never shows somebody as an editor.
 */
export function fromPermissionTag(permission: Tagged | undefined): SharePermission {
  const tag = permission?.['.tag'];
  return tag === 'owner' || tag === 'write' ? tag : 'read';
}

export function toPermissionTag(permission: SharePermission): StackPermission {
  return { '.tag': permission };
}

/** What people may do who come by the link alone. */
export function linkPermissionFromTag(permission: Tagged | undefined): 'write' | 'read' {
  // Differs from `fromPermissionTag` for owners: the tag 'owner' gives 'read' here, because a link
  // has just two levels.
  return permission?.['.tag'] === 'write' ? 'write' : 'read';
}

export function toAccessLevelTag(audience: StackAudience): Tagged<StackAudience> {
  return { '.tag': audience };
}

/** How the cloud is told whom the stack is for. */
export function toMemberRef(member: ShareMember): StackSubjectReference {
  if (member['.tag'] === 'group') return { '.tag': 'group_id', group_id: member.groupId };
  const { hvkAccountId, email } = member;
  // The account id wins when both are known. An empty id counts as missing and leads to the email.
  return hvkAccountId
    ? { '.tag': 'account_id', account_id: hvkAccountId }
    : { '.tag': 'email', email };
}

/** Who can open a stack. One that is published is the team's, unless its link is for everybody. */
export function shareAudienceOf(
  publishData: Stack['publish_data'],
  accessLevel: AccessLevel,
): StackAudience {
  // Only 'invited' is raised by publishing; 'team' and 'public' come back as they are. A published
  // stack with an invited link gives 'team', the same stack unpublished gives 'invited'.
  const audience = stackAudienceOf(accessLevel);
  return audience === 'invited' && publishData?.is_published === true ? 'team' : audience;
}

/**
 * Makes the member entry for an owner from the account alone, without a sharing record. The photo
 * is left out when there is none, instead of being set to undefined.
 */
export function ownerShareMember(account: Account): ShareMember {
  const { account_id, email = '', name, profile_photo_url } = account;
  return {
    '.tag': 'user',
    displayName: name?.display_name ?? '',
    email,
    hvkAccountId: account_id,
    ...(profile_photo_url && { profilePhotoUrl: profile_photo_url }),
    permission: 'owner',
    isSameTeamAsOwner: true,
  };
}

/**
 * Turns the kinds of subject into the two kinds of member that the UI knows: people, with or
 * without an account, and groups. The permission is worked out first because all branches need it.
 */
export function toShareMember({ subject, permission: tag }: StackSharingMember): ShareMember {
  const permission = fromPermissionTag(tag);
  if (subject?.['.tag'] === 'user') {
    const { display_name = '', email = '', account_id, profile_photo_url } = subject;
    return {
      '.tag': 'user',
      displayName: display_name,
      email,
      permission,
      ...(account_id && { hvkAccountId: account_id }),
      ...(profile_photo_url && { profilePhotoUrl: profile_photo_url }),
      isSameTeamAsOwner: Boolean(subject.same_team_as_owner),
    };
  }
  // Somebody invited by email who has no account yet: there is no name and no account id, so
  // `toMemberRef` will refer to them by email.
  if (subject?.['.tag'] === 'unclaimed_email') {
    const { unclaimed_email: email = '' } = subject;
    return {
      '.tag': 'user',
      displayName: '',
      email,
      profilePhotoUrl: '',
      permission,
      isSameTeamAsOwner: false,
    };
  }
  // Whatever is left is treated as a group, and a missing subject too: the empty object keeps the
  // destructuring from throwing and gives an empty id, an empty name and 0 members.
  const {
    group_id: groupId = '',
    display_name: displayName = '',
    member_count = 0,
  } = subject ?? {};
  return {
    '.tag': 'group',
    groupId,
    displayName,
    memberCount: member_count,
    permission,
    isSameTeamAsOwner: true,
  };
}

/** Owners first, then by name. A new list. */
export function sortShareMembers(members: readonly ShareMember[]): ShareMember[] {
  // Owners get 0 and all others 1, also those who have no permission yet.
  const rank = ({ permission }: ShareMember) => Number(permission !== 'owner');
  // The names only decide when the ranks are equal, where the first difference is 0. Members with
  // the same rank and name keep their order, since the sort is stable.
  return members.toSorted(
    (a, b) => rank(a) - rank(b) || (a.displayName ?? '').localeCompare(b.displayName ?? ''),
  );
}

/** Who has a stack, in one word. */
export function accessLevelLabel(
  publishData: Stack['publish_data'],
  accessLevel: AccessLevel,
  memberCount = 1,
  isPublicSharingAllowed = true,
): string {
  // Being published comes before the link: even a public link is labelled as the company's then.
  if (publishData?.is_published) return t('company_accesslevel');
  // Without a link the value is undefined and falls to the default, whatever the number of
  // members.
  switch (accessLevel && allowedAudience(accessLevel['.tag'], isPublicSharingAllowed)) {
    case 'public':
      return t('public_accesslevel');
    case 'team':
      return t('private_accesslevel_multiple_users');
    case 'invited':
      // The count matters only for 'invited': two members make the stack shared, one or none
      // leaves it private.
      return memberCount > 1 ? t('private_accesslevel_multiple_users') : t('private_accesslevel');
    default:
      return t('private_accesslevel');
  }
}

/** Who can open a stack by its link, and what they may do. */
export function linkAccessDescription(
  audience: StackAudience,
  permission: 'write' | 'read',
  team: string | undefined,
  isPublicSharingAllowed: boolean,
): string {
  // The permission only picks between the two wordings of each audience; it has no influence on
  // the audience.
  const mayEdit = permission === 'write';
  switch (allowedAudience(audience, isPublicSharingAllowed)) {
    case 'public':
      return mayEdit
        ? t('stack_share_access_public_description_can_edit')
        : t('stack_share_access_public_description_can_view');
    case 'team':
      // An undefined or empty team name leads to the wording that needs no name, so no gap appears
      // in the sentence.
      if (team) {
        return mayEdit
          ? t('stack_share_access_team_description_can_edit', { team })
          : t('stack_share_access_team_description_can_view', { team });
      }
      return mayEdit
        ? t('stack_share_access_team_description_fallback_can_edit')
        : t('stack_share_access_team_description_fallback_can_view');
    // Reached for 'invited', the one audience that has no case of its own.
    default:
      return mayEdit
        ? t('stack_share_access_private_description_can_edit')
        : t('stack_share_access_private_description_can_view');
  }
}

export function audienceDescription(
  audience: StackAudience,
  team: string | undefined,
  isPublicSharingAllowed: boolean,
): string {
  // Makes the same choice as `linkAccessDescription`, but says nothing about what people may do.
  switch (allowedAudience(audience, isPublicSharingAllowed)) {
    case 'public':
      return t('stack_share_access_public_description');
    case 'team':
      return team
        ? t('stack_share_access_team_description', { team })
        : t('stack_share_access_team_description_fallback');
    default:
      return t('stack_share_access_private_description');
  }
}

export function accessLevelIcon(
  memberCount: number,
  accessLevel: AccessLevel,
  isPublished: boolean,
  isPublicSharingAllowed: boolean,
): Glyph {
  // The first match wins, so the order matters: a published stack gets `Building` even if its link
  // is public.
  if (isPublished) return Building;
  if (isPublicSharingAllowed && accessLevel?.['.tag'] === 'public') return Globe;
  // Only reached when neither publishing nor a usable public link has decided. Then 0 members give
  // `Share`, 1 gives `Lock` and 2 give `People`. A team link is not looked at, so with one member
  // it gets the lock.
  if (memberCount === 0) return Share;
  return memberCount > 1 ? People : Lock;
}

export function audienceIcon(audience: StackAudience, isPublicSharingAllowed: boolean): Glyph {
  // Goes by the audience alone, so a team audience gets `Building` here, while `accessLevelIcon`
  // keeps that for published stacks.
  const icons = { invited: Lock, team: Building, public: Globe };
  return icons[allowedAudience(audience, isPublicSharingAllowed)];
}

/** Where the team allows no public links, such a link only works for the team. */
function allowedAudience<Audience extends string>(
  audience: Audience,
  isPublicSharingAllowed: boolean,
): Audience | 'team' {
  // Changes one case only: 'public' with public links off becomes 'team'. Any other value passes
  // through, also one outside the three audiences, which is why the type is generic and callers
  // with a `switch` keep a default.
  return audience === 'public' && !isPublicSharingAllowed ? 'team' : audience;
}
