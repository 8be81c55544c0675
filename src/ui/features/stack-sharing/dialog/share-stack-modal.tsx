/*
 * Shows the sharing dialog of one stack in two states. With nobody in the invite field it lists
 * the people and offers the link; as soon as somebody is in it, a note and the buttons for
 * inviting take their place. `useStackSharing` supplies the current sharing data and the functions
 * that change it, which are passed on to the list and the link control. `invite` sends what is in
 * the field and puts back whatever failed, so a refusal costs the user no typing.
 */
import { useEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import type { Stack } from '#api/records/stack.ts';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { isValidEmail } from '#runtime/text/address.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { announce } from '#ui/design/announce/announce.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { hideSnackbar, showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import {
  isEditorPermission,
  onAddSharingMemberEvent,
  permissionLabel,
  type ShareMember,
  type SharePermission,
  StackTile,
  useStackEventReporter,
  useStacksListReturnPath,
} from '#ui/features/stacks/entry.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { isSameShareMember, nameOfShareMember, withShareMembers } from '../typeahead/invitees.ts';
import { SharePermissionMenu } from '../typeahead/share-permission-menu.tsx';
import { type InviteKind, SharingTypeahead } from '../typeahead/sharing-typeahead.tsx';
import { InviteFooter } from './invite-footer.tsx';
import { LinkAccessControl } from './link-access-control.tsx';
import { ShareMembersList } from './share-members-list.tsx';
import * as styles from './share-stack-modal.css.ts';
import { SharingDisclaimerBanner } from './sharing-disclaimer-banner.tsx';
import { useStackSharing } from './use-stack-sharing.ts';

export interface ShareStackModalProps {
  stack: Stack;
  onClose: () => void;
  copyLink: () => Promise<boolean>;
  isPublicSharingAllowed: boolean;
  /** Already in the field, such as somebody who has asked for the stack. */
  initialInvitees?: readonly ShareMember[];
  useV2Apis?: boolean;
}

/**
 * One array for all renders. The effect below depends on `initialInvitees`, and a new empty array
 * as default would run it after every render.
 */
const nobody: readonly ShareMember[] = [];

/** Who has a stack, what they may do with it, and who else should have it. */
export function ShareStackModal({
  stack,
  onClose,
  copyLink,
  isPublicSharingAllowed,
  initialInvitees = nobody,
  useV2Apis = false,
}: ShareStackModalProps) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const returnPath = useStacksListReturnPath();
  const report = useStackEventReporter(stack);
  const { stackInfo, loading, share, revoke, changeLink } = useStackSharing(stack, useV2Apis);
  const [invitees, setInvitees] = useState(initialInvitees);
  const [permission, setPermission] = useState<SharePermission>('write');
  const [note, setNote] = useState('');
  const [isSharing, setIsSharing] = useState(false);
  const isShown = useIsShown();
  // `useState` takes the prop only on the first render, so invitees that arrive in an open dialog
  // are picked up here. An empty list is passed over, as it would wipe what the user has entered.
  useEffect(() => {
    if (initialInvitees.length > 0) setInvitees(initialInvitees);
  }, [initialInvitees]);

  // Without the right to edit there is no invite field, and only the list and the link are shown.
  const mayInvite = isEditorPermission(stackInfo.permission);
  const isInviting = invitees.length > 0;
  const belowFieldRef = useRef<HTMLDivElement>(null);
  /** Pixels. The dialog keeps it when the note takes the place of the people: the field stays where it is. */
  const [peopleHeight, setPeopleHeight] = useState<number>();
  // The field puts a function here that hands over what is typed but not yet an invitee. It is
  // null while no field is mounted, hence the optional call in `invite`.
  const takeTypedRef = useRef<() => ShareMember[]>(null);

  function changeInvitees(next: readonly ShareMember[]) {
    // Measured before the state changes, while the people are still on the page. Only the first
    // invitee triggers it: with more, the element already holds the note, and its height would
    // replace the right one.
    if (!isInviting) setPeopleHeight(belowFieldRef.current?.offsetHeight);
    setInvitees(next);
  }

  // Sends everybody who can be reached in one request. They leave the field at once and return
  // only if the request fails.
  async function invite() {
    // An address that was just typed is meant as well.
    const all = withShareMembers(invitees, takeTypedRef.current?.() ?? []);
    const reachable = all.filter(isReachable);
    // A list of addresses may name people who have the stack: an invitation takes no right from them.
    const isEditor = (invitee: ShareMember) =>
      stackInfo.members.some(
        (member) => member.permission === 'write' && isSameShareMember(member, invitee),
      );
    // With 'read' chosen in the menu, a member who can already edit is sent as 'write' and a new
    // person as 'read'.
    const entries = reachable.map((member) => ({
      member,
      permission: isEditor(member) ? 'write' : permission,
    }));
    // Disables the share button, so that a second press can't send the invitation again while the
    // first is on its way.
    setIsSharing(true);
    // A notice about the last try stays until then.
    hideSnackbar();
    // What can't be sent stays, for the user to mend.
    setInvitees(all.filter((invitee) => !isReachable(invitee)));
    // A note of nothing but spaces is sent as an empty message.
    const isShared = await share(entries, true, note.trim());
    setIsSharing(false);
    if (isShared) {
      // The note is cleared only on success, so after a refusal it goes along with the next try.
      setNote('');
      announce(`${reachable.map(nameOfShareMember).join(', ')}: ${permissionLabel(permission)}`);
      void getp('feedback').publishEvent('vesk_stack_share', {}, true);
      return;
    }
    // Merges into what the field holds now, not into what it held when sending began. Addresses
    // left to mend, or entered in the meantime, are therefore kept beside the ones put back.
    setInvitees((others) => withShareMembers(reachable, others));
    showSnackbar({ title: t('failed_to_add_sharing_members'), timeoutMs: 0 });
  }

  const reportInvitees = (kind: InviteKind, count: number) =>
    report(onAddSharingMemberEvent({ featureLine: 'stacks', addSharingMemberType: kind, count }));
  return (
    <Modal
      open
      isCentered
      width={500}
      withCloseButton={t('close')}
      onRequestClose={onClose}
      data-testid="ShareModal"
    >
      <Modal.Header>
        <div className={styles.head}>
          <StackTile stack={stack} size={32} />
          <Modal.Title size="small" className={joinClasses(styles.title, redactRecordingClassName)}>
            {getStackName(stack) || t('untitled_stack')}
          </Modal.Title>
        </div>
      </Modal.Header>
      <Modal.Body className={styles.body}>
        {mayInvite && (
          <SharingTypeahead
            memberKeys={stackInfo.members}
            invitees={invitees}
            onChangeInvitees={changeInvitees}
            isSharing={isSharing}
            allowExternalShare
            autoFocus
            takeTypedRef={takeTypedRef}
            onMemberSelectedEvent={reportInvitees}
            permissionMenu={
              <SharePermissionMenu
                sharePermission={permission}
                onSelectSharePermissions={setPermission}
                buttonProps={{ 'data-testid': 'permissionsMenu' }}
              />
            }
          />
        )}
        <div
          ref={belowFieldRef}
          className={styles.belowField}
          style={{ minHeight: isInviting ? peopleHeight : undefined }}
        >
          {isInviting ? (
            <TextArea
              rows={4}
              maxRows={8}
              aria-label={t('add_a_note_optional')}
              placeholder={t('add_a_note_optional')}
              value={note}
              onChange={(event) => setNote(event.currentTarget.value)}
            />
          ) : (
            <ShareMembersList
              stackInfo={stackInfo}
              loading={loading}
              isPublicSharingAllowed={isPublicSharingAllowed}
              onShareStackWithMembers={share}
              onRevokeStackMember={revoke}
              onLeft={() => {
                // Whoever has closed the dialog meanwhile may be elsewhere, or in another one.
                if (!isShown.current) return;
                // Closes first, then moves to the list of stacks if there is a path to it, as the
                // user has just given up this one.
                onClose();
                if (returnPath) void navigate(returnPath);
              }}
            />
          )}
        </div>
        <SharingDisclaimerBanner text={t('stack_sharing_disclaimer_message')} />
      </Modal.Body>
      <Modal.Footer hasTopBorder className={styles.footer}>
        {isInviting ? (
          <InviteFooter
            onCancel={() => setInvitees([])}
            onShare={() => void invite()}
            canShare={invitees.some(isReachable) && !isSharing}
          />
        ) : (
          <LinkAccessControl
            stackInfo={stackInfo}
            isPublicSharingAllowed={isPublicSharingAllowed}
            onUpdateStackSharedLink={changeLink}
            onCopyStackShareLink={stack.namespace_id || stack.sharing_id ? copyLink : undefined}
          />
        )}
      </Modal.Footer>
    </Modal>
  );
}
ShareStackModal.displayName = 'ShareStackDialog';

/**
 * Groups go by id and need no address; a person needs a valid one. The same test decides who is
 * sent and whether sharing is possible at all, so the button is never enabled for a field with
 * only unusable entries.
 */
function isReachable(invitee: ShareMember): boolean {
  return invitee['.tag'] === 'group' || isValidEmail(invitee.email);
}
