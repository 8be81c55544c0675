/*
 * Renders the people who have a stack, a row for each, and carries out changes of permission and
 * removals through callbacks from the parent. A row only decides between a menu and plain text; a
 * choice in it goes up to the list, which marks that member as changing, awaits the callback and
 * tells the outcome in a snackbar. Members and permissions are read from `stackInfo` and never
 * kept here, so a row shows a new permission only once the parent hands down new data. The rules
 * on link access at the end serve both the warning in a row and the notice after a removal.
 */
import { useEffect, useState } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { StackAudience } from '#stack-model/stack.ts';
import { Button } from '#ui/design/button/button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import {
  isEditorPermission,
  linkAccessDescription,
  ownerShareMember,
  permissionLabel,
  type ShareMember,
  type SharePermission,
  type useShareModalMembers,
} from '#ui/features/stacks/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import {
  detailOfShareMember,
  isSameShareMember,
  nameOfShareMember,
  shareMemberKey,
} from '../typeahead/invitees.ts';
import { SharePermissionMenu } from '../typeahead/share-permission-menu.tsx';
import { SharingMemberAvatar } from '../typeahead/sharing-member-avatar.tsx';
import * as styles from './share-stack-modal.css.ts';
import type { MemberEntry, StackShareInfo } from './use-stack-sharing.ts';

export interface ShareMembersListProps {
  stackInfo: StackShareInfo;
  loading: ReturnType<typeof useShareModalMembers>;
  isPublicSharingAllowed: boolean;
  /**
   * Resolves to false when the change did not go through; the list then says so in a snackbar that
   * stays.
   */
  onShareStackWithMembers: (
    entries: MemberEntry[],
    notify: boolean,
    message: string,
  ) => Promise<boolean>;
  onRevokeStackMember: (member: ShareMember) => Promise<boolean>;
  /** Called when the user has given up the stack themselves. */
  onLeft: () => void;
}

/** People who have a stack, and what they may do. */
export function ShareMembersList({
  stackInfo,
  loading,
  isPublicSharingAllowed,
  onShareStackWithMembers,
  onRevokeStackMember,
  onLeft,
}: ShareMembersListProps) {
  const { t } = useTranslation();
  const account = useAccount();
  const currentMember = account && ownerShareMember(account);
  // Without an account nobody counts as the user, so no row offers to leave.
  const isSelf = (member: ShareMember) =>
    currentMember !== undefined && isSameShareMember(currentMember, member);
  /** By key: those whose change is on its way. */
  const [changing, setChanging] = useState<ReadonlySet<string>>(new Set());
  const { hasMoreMembers, isLoadingMoreMembers, didLoadMoreMembersError, loadMoreMembers } =
    loading;
  // Fetches the rest of the members without a click: when a page has arrived and more are left,
  // the changed flags run the effect again. An error ends the chain, since a failing request would
  // otherwise be repeated at once; the button below the list then tries again.
  useEffect(() => {
    if (hasMoreMembers && !isLoadingMoreMembers && !didLoadMoreMembersError) void loadMoreMembers();
  }, [hasMoreMembers, isLoadingMoreMembers, didLoadMoreMembersError, loadMoreMembers]);

  // Wraps both kinds of change, so that a row shows as loading from the click until `change` has
  // settled its own notice.
  async function during(member: ShareMember, change: () => Promise<void>) {
    const key = shareMemberKey(member);
    // React needs a new set to notice the change, hence the copy instead of an addition to the old
    // one.
    setChanging((keys) => new Set(keys).add(key));
    // A notice about the last try stays until then.
    hideSnackbar();
    await change();
    // Starts from the latest set, not from the one this call began with: if two members are
    // changed at once, the first to finish takes out its own key and leaves the other's.
    setChanging((keys) => new Set([...keys].filter((one) => one !== key)));
  }

  async function changePermission(member: ShareMember, permission: SharePermission) {
    // Choosing what the member already has sends no request and leaves an open notice alone.
    if (permission === member.permission) return;
    await during(member, async () => {
      // The same call as an invitation, but without notification or note.
      if (await onShareStackWithMembers([{ member, permission }], false, '')) return;
      // With a timeout of 0 the notice stays until the next try hides it.
      showSnackbar({ title: t('failed_to_change_permissions'), timeoutMs: 0 });
    });
  }

  /** What still lets somebody in who is no longer invited. */
  function remainingAccess(member: ShareMember): string | undefined {
    // The link is looked at first because it surely lets the person in, while a group is only a
    // possibility. If neither applies the result is undefined, and the plain notice of success is
    // shown.
    const { accessLevel, linkPermission, members } = stackInfo;
    if (mayUseLink(member, accessLevel, isPublicSharingAllowed)) {
      const access = linkAccessDescription(
        accessLevel,
        linkPermission,
        undefined,
        isPublicSharingAllowed,
      );
      return t('removed_member_has_link', { access });
    }
    // Only the cloud knows who is in a group.
    const hasGroups = members.some(
      (other) => other['.tag'] === 'group' && !isSameShareMember(other, member),
    );
    // The hint is kept to people on the owner's team: a teammate gets it when a group is listed,
    // somebody from outside doesn't. A group that is itself being removed doesn't count as another
    // way in.
    return hasGroups && member.isSameTeamAsOwner ? t('removed_member_may_have_group') : undefined;
  }

  // Takes a member out, or lets users take out themselves; the two differ in the notice and in
  // what follows.
  const remove = (member: ShareMember) =>
    during(member, async () => {
      if (await onRevokeStackMember(member)) {
        // `stackInfo` is still the one from the render in which the removal was chosen, so the
        // removed member may be in its list. That is why `remainingAccess` compares each group
        // with the member.
        const rest = isSelf(member) ? undefined : remainingAccess(member);
        // Only a notice about remaining access stays until dismissed; the plain one keeps the
        // usual timeout.
        showSnackbar({
          title: rest ?? t('successfully_removed_sharing_member'),
          ...(rest && { timeoutMs: 0 }),
        });
        // Comes after a successful removal only, as the parent closes the dialog on it.
        if (isSelf(member)) onLeft();
      } else showSnackbar({ title: t('failed_to_remove_sharing_member'), timeoutMs: 0 });
    });

  return (
    <section aria-label={t('stack_share_who_has_access')}>
      <h3 className={styles.label}>{t('stack_share_who_has_access')}</h3>
      {loading.isMembersLoading ? (
        <MembersSkeleton />
      ) : (
        <ul className={styles.list}>
          {stackInfo.members.map((member) => (
            <ShareMemberRow
              key={shareMemberKey(member)}
              member={member}
              stackInfo={stackInfo}
              isSelf={isSelf(member)}
              isChanging={changing.has(shareMemberKey(member))}
              onChange={(permission) => void changePermission(member, permission)}
              onRemove={() => void remove(member)}
            />
          ))}
        </ul>
      )}
      {didLoadMoreMembersError && (
        <Button variant="transparent" size="small" onClick={() => void loadMoreMembers()}>
          {t('show_more')}
        </Button>
      )}
    </section>
  );
}

interface ShareMemberRowProps {
  member: ShareMember;
  stackInfo: StackShareInfo;
  isSelf: boolean;
  isChanging: boolean;
  onChange: (permission: SharePermission) => void;
  onRemove: () => void;
}

/**
 * Shows one member. The menu replaces the plain permission text for editors of the stack and for
 * the user's own row, but the owner's row has plain text for everybody.
 */
function ShareMemberRow({
  member,
  stackInfo,
  isSelf,
  isChanging,
  onChange,
  onRemove,
}: ShareMemberRowProps) {
  // A member without a permission, such as a group listed without one, is shown as a reader. The
  // warning about the link looks at `member` itself, so it doesn't appear for them.
  const { permission = 'read' } = member;
  const name = nameOfShareMember(member);
  // Everybody can leave, also those who may change nothing else.
  const hasMenu = permission !== 'owner' && (isEditorPermission(stackInfo.permission) || isSelf);
  return (
    <li className={styles.person}>
      <SharingMemberAvatar member={member} />
      <span className={joinClasses(styles.personText, redactRecordingClassName)}>
        <span className={styles.personName}>{name}</span>
        <span className={styles.personDetail}>{detailOfShareMember(member)}</span>
      </span>
      {!hasMenu && <span className={styles.permission}>{permissionLabel(permission)}</span>}
      {hasMenu && hasMismatchedLinkPermission(member, stackInfo) && (
        <MismatchWarning isTeamLink={stackInfo.accessLevel === 'team'} />
      )}
      {hasMenu && (
        <SharePermissionMenu
          sharePermission={permission}
          onSelectSharePermissions={onChange}
          onRevoke={onRemove}
          isLocalUserMenu={isSelf}
          buttonProps={{
            isLoading: isChanging,
            className: styles.permissionButton,
            'aria-label': `${name}: ${permissionLabel(permission)}`,
          }}
        />
      )}
    </li>
  );
}

/** Whether the link lets somebody edit who was only invited to look. */
export function hasMismatchedLinkPermission(
  member: ShareMember,
  { accessLevel, linkPermission }: Pick<StackShareInfo, 'accessLevel' | 'linkPermission'>,
): boolean {
  // Somebody invited with 'read' on a stack whose public link has 'write' gives true; with 'write'
  // of their own, or a link that only reads, it is false.
  const isReader = member.permission === 'read';
  // Passes `true` for public sharing, so a public link counts for every reader here, whatever the
  // dialog's setting.
  return isReader && linkPermission === 'write' && mayUseLink(member, accessLevel, true);
}

/** Whether the link lets somebody in who isn't invited. */
function mayUseLink(
  { isSameTeamAsOwner = false }: ShareMember,
  accessLevel: StackAudience,
  isPublicSharingAllowed: boolean,
): boolean {
  // Where public sharing isn't allowed, a 'public' link falls through to the next line and counts
  // like a team link.
  if (accessLevel === 'public' && isPublicSharingAllowed) return true;
  // With 'team', a teammate gives true and an outsider false; a missing `isSameTeamAsOwner` counts
  // as outsider. With 'invited' the link helps nobody.
  return accessLevel !== 'invited' && isSameTeamAsOwner;
}

/**
 * The icon has no text of its own, so the tooltip's text is also its label for screen readers.
 */
function MismatchWarning({ isTeamLink }: { isTeamLink: boolean }) {
  const { t } = useTranslation();
  const text = isTeamLink
    ? t('mismatched_permissions_warning_team')
    : t('mismatched_permissions_warning_public');
  return (
    <Tooltip title={text}>
      <span role="img" aria-label={text} className={styles.warning}>
        <UIIcon src={Warning} size="small" />
      </span>
    </Tooltip>
  );
}

/**
 * Uses the list and row styles of the real list, so each placeholder is as high as a person: three
 * rows of 48px make 144px. Screen readers skip it.
 */
function MembersSkeleton() {
  return (
    <div aria-hidden="true" className={styles.list}>
      {[1, 2, 3].map((row) => (
        <div key={row} className={styles.person}>
          <Skeleton.Avatar />
          <span className={styles.personSkeleton}>
            <Skeleton.Box width={140} height={10} />
            <Skeleton.Box width={100} height={8} />
          </span>
        </div>
      ))}
    </div>
  );
}
