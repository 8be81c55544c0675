/*
 * Draws the dialog that invites people to an agent, lists who has it and sets its access.
 * useAgentSharing holds the loaded members and sends the changes, while the dialog keeps the
 * invitees, the permission meant for them and one failure text. The footer depends on the
 * invitees: with some it offers cancel and share, with none the access row. A failed change comes
 * back as a value, not as a thrown error, and the dialog turns it into a text for the user.
 */
import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticApp, AgentSharing } from '#services/agentic-apps/contract.ts';
import { Banner, BannerMessage } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { Modal, type ModalProps } from '#ui/design/modal/modal.tsx';
import { TitleWithBack } from '#ui/design/modal/title-with-back.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  getSharingMembers,
  nameOfShareMember,
  SharingTypeahead,
  withShareMembers,
} from '#ui/features/stack-sharing/entry.ts';
import type { ShareMember } from '#ui/features/stacks/entry.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { AgentPermissionMenu } from './agent-permission-menu.tsx';
import { AgentShareAccessRow } from './agent-share-access-row.tsx';
import { AgentShareMembers } from './agent-share-members.tsx';
import * as styles from './agent-share-modal.css.ts';
import { useAgentSharing } from './use-agent-sharing.ts';

export interface AgentShareModalProps extends Pick<ModalProps, 'overlayStyles'> {
  app: AgenticApp;
  /**
   * The modal is drawn as open at all times, so the parent closes it by no longer rendering it.
   */
  onClose: () => void;
  /** Leads back to the dialog from which this one was opened. */
  onBack?: () => void;
}

/** Groups can't have an agent. */
const findPeople = async (query: string) =>
  (await getSharingMembers(query)).filter((member) => member['.tag'] === 'user');

/** Who may run and change an agent, and who else should. */
export function AgentShareModal({ app, onClose, onBack, overlayStyles }: AgentShareModalProps) {
  const { t } = useTranslation();
  const sharing = useAgentSharing(app);
  const [invitees, setInvitees] = useState<readonly ShareMember[]>([]);
  const [permission, setPermission] = useState<AgentSharing['permission']>('use');
  const [isInviting, setIsInviting] = useState(false);
  const [failure, setFailure] = useState('');
  // The typeahead gets this ref, and invite calls the function in it for text that isn't an
  // invitee yet. It is null at first, so the call falls back to an empty list.
  const takeTypedRef = useRef<() => ShareMember[]>(null);
  const isShown = useIsShown();
  /** Whoever has closed the dialog believes that somebody lost the agent, or got it. */
  const fail = (text: string) =>
    isShown.current ? setFailure(text) : showSnackbar({ title: text });
  const failToUpdate = () => fail(t('agent_share_update_error'));

  // Sends the invitees and keeps those who were refused. With Ada and Yara invited and Yara
  // denied, the invitees become just Yara and the share button stays; with nobody denied they
  // become empty and the access row returns.
  const invite = async () => {
    // An address that was just typed is meant as well.
    const all = withShareMembers(invitees, takeTypedRef.current?.() ?? []);
    // An old failure must not stand beside the new attempt as if it belonged to it.
    setFailure('');
    setIsInviting(true);
    const result = await sharing.invite(all, permission);
    setIsInviting(false);
    // People who weren't added stay, for the user to mend.
    setInvitees(result?.denied ?? all);
    // No result means that the whole request failed. Everybody was put back as an invitee above,
    // so the user can press share again.
    if (!result) return failToUpdate();
    // With nobody denied the joined text is empty, and no message follows.
    const names = result.denied.map(nameOfShareMember).join(', ');
    if (names) fail(t('agent_share_not_added', { names }));
  };
  // The chosen permission stays as it is; only the people and the message go.
  const cancel = () => {
    setInvitees([]);
    setFailure('');
  };
  // The hook stores the new access only after the cloud has taken it, so a failure needs no way
  // back here, just the message.
  const changeAccess = async (next: AgentSharing) => {
    setFailure('');
    if (!(await sharing.changeAccess(next))) failToUpdate();
  };
  return (
    <Modal
      open
      isCentered
      width={500}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
      {...(overlayStyles && { overlayStyles })}
    >
      <Modal.Header>
        <TitleWithBack onBack={onBack}>
          {t('agent_share_modal_title', { agentName: app.title })}
        </TitleWithBack>
      </Modal.Header>
      <Modal.Body>
        <SharingTypeahead
          memberKeys={sharing.members.map(({ email, permission: own }) => ({
            '.tag': 'user',
            email,
            ...(own === 'owner' && { permission: own }),
          }))}
          invitees={invitees}
          onChangeInvitees={setInvitees}
          isSharing={isInviting}
          // The dialog says who can't be added.
          allowExternalShare
          autoFocus
          emptyPlaceholder={t('agent_share_invite_placeholder')}
          takeTypedRef={takeTypedRef}
          findMembers={findPeople}
          permissionMenu={<AgentPermissionMenu permission={permission} onChange={setPermission} />}
        />
        {failure && (
          <Banner type="alert" className={styles.banner}>
            <BannerMessage>{failure}</BannerMessage>
          </Banner>
        )}
        {sharing.sharing.accessLevel === 'team' && app.attachments.length > 0 && (
          <Banner type="warning" className={styles.banner}>
            <BannerMessage>{t('apps_v3_publish_warning')}</BannerMessage>
          </Banner>
        )}
        <AgentShareMembers sharing={sharing} onFailure={failToUpdate} />
      </Modal.Body>
      <Modal.Footer hasTopBorder className={styles.footer}>
        {invitees.length > 0 ? (
          <>
            <Button variant="opacity" onClick={cancel}>
              {t('cancel')}
            </Button>
            <Button variant="primary" isLoading={isInviting} onClick={() => void invite()}>
              {t('share')}
            </Button>
          </>
        ) : (
          <AgentShareAccessRow
            appId={app.appId}
            sharing={sharing.sharing}
            onSelection={(next) => void changeAccess(next)}
            onCopyLinkError={() => setFailure(t('agent_share_copy_link_error'))}
          />
        )}
      </Modal.Footer>
    </Modal>
  );
}
AgentShareModal.displayName = 'AgentShareModal';
