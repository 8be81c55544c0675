/*
 * Renders the modal in which a user picks who can open a link to a chat or a single answer,
 * previews what readers will see, and copies the link. The starting audience comes from the stored
 * list of shared answers or from the caller's prop, and a choice in the menu overrides it.
 * Choosing changes only local state; the cloud is asked when the copy button is pressed. That
 * press sends the audience through changeSharedLink, puts the resulting address on the clipboard,
 * closes the dialog and reports the audience that came back.
 */
import { useQuery } from '@tanstack/react-query';
import { Building2, Globe, Link } from 'lucide-react';
import { useState } from 'react';
import type { ConversationMessage, ShareSettings } from '#chat-model/conversation.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { ConversationMessageList } from '#ui/features/answers/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import {
  changeSharedLink,
  type LinkAudience,
  type SharedObject,
  sharedLinkOf,
} from './share-link.ts';
import { sharedAnswersQuery } from './shared-answers.ts';
import { SharedLinkHeader } from './shared-link-header.tsx';
import * as styles from './sharing.css.ts';

const Company = createGlyph(Building2);
const Anyone = createGlyph(Globe);
const LinkGlyph = createGlyph(Link);

export interface ShareDialogProps {
  /**
   * Its type decides where the present audience comes from: a chat_message is looked up by
   * messageId, a chat_session relies on sharedWith.
   */
  object: SharedObject;
  /** What readers will see. */
  messages: readonly ConversationMessage[];
  /**
   * Changes only the hint under the menu, not what is sent.
   */
  hasDraft: boolean;
  /** For whom the link of the chat is already. Those of single answers are looked up. */
  sharedWith?: ShareSettings['audience'];
  /** Told who can open the link, which may be others than the user has chosen. */
  onCopied: (audience: ShareSettings['audience']) => void;
  onManage: () => void;
  onClose: () => void;
}

/** Shows what others will see of a chat, and copies a link to it. */
export function ShareDialog({
  object,
  messages,
  hasDraft,
  sharedWith,
  onCopied,
  onManage,
  onClose,
}: ShareDialogProps) {
  // An account that isn't there yields an empty object here, so the preview header gets no name
  // and falls back to its neutral sentence.
  const { t } = useTranslation();
  const { name, email, profile_photo_url: profilePhotoUrl } = useAccount() ?? {};
  const isAnswer = object.type === 'chat_message';
  // Whole chats skip this request. The client is passed by hand so that the dialog reads the same
  // cache that noteSharedAnswer and forgetSharedAnswer invalidate.
  const { data: answers } = useQuery({ ...sharedAnswersQuery, enabled: isAnswer }, queryClient);
  // Undefined while the list is loading, and also when this answer has no link yet.
  const current = isAnswer
    ? answers?.find(({ messageId }) => messageId === object.messageId)?.shareSettings.audience
    : sharedWith;
  // Stays undefined until the user picks, so that the default below can still follow an audience
  // that arrives after the first render.
  const [chosenAudience, setAudience] = useState<LinkAudience>();
  // Only an existing public link starts as public; "none", "team_only" and undefined all start at
  // the narrower choice. With current "public" and a pick of "team_only", the pick wins.
  const audience = chosenAudience ?? (current === 'public' ? 'public' : 'team_only');
  const [isBusy, setIsBusy] = useState(false);
  const copy = async () => {
    setIsBusy(true);
    try {
      // Pressing copy on something already shared runs through here, too, so a changed audience
      // takes effect before the link is handed out.
      const { sharingToken, audience: actual } = await changeSharedLink(object, audience);
      // The token is optional in the settings, and without it no address can be built.
      if (!sharingToken) throw new Error('The cloud has given no link');
      await getp('platform-actions').copyToClipboard(sharedLinkOf(sharingToken));
      // Reached only once the clipboard has the link; a failure before this leaves the dialog open
      // for another try.
      onClose();
      onCopied(actual);
    } catch (error) {
      // Reset on failure only. After success the button stays disabled, since the dialog has been
      // asked to close.
      setIsBusy(false);
      const tags = { feature: 'chat', operation: 'share' };
      reportNonFatalError(ensureErrorObject(error), t('something_went_wrong'), tags);
    }
  };
  const audiences = [
    { key: 'team_only', title: t('share_conversation_anyone_at_company') },
    { key: 'public', title: t('settings_shared_chats_access_anyone') },
  ] as const;
  // The fallback serves the type: LinkAudience also allows "none", which has no entry in the menu.
  const chosen = audiences.find(({ key }) => key === audience) ?? audiences[0];
  return (
    <Modal
      open
      isCentered
      width={520}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
    >
      <Modal.Header hasBottomSpacing="title-small">
        <Modal.Title size="small">{t('share_chat_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body hasVerticalSpacing={false}>
        <div className={styles.preview} inert>
          <div className={styles.previewPage}>
            <SharedLinkHeader
              owner={{ displayName: name?.display_name, email, profilePhotoUrl }}
              isSmall
            />
            <ConversationMessageList messages={messages.slice(0, 4)} />
          </div>
        </div>
        <div className={styles.who}>
          <span className={styles.whoSign}>
            <UIIcon src={audience === 'public' ? Anyone : Company} width={18} height={18} />
          </span>
          <div>
            <DropdownMenu
              placement="bottom-start"
              anchor={
                <Button variant="borderless" withDropdownIcon className={styles.audience}>
                  {chosen.title}
                </Button>
              }
              config={{
                sections: [
                  audiences.map(({ key, title }) => ({
                    key,
                    title,
                    selected: key === audience,
                    onClick: () => setAudience(key),
                  })),
                ],
              }}
            />
            <p className={styles.hint}>
              {t(
                hasDraft
                  ? 'share_conversation_draft_included_description'
                  : 'share_conversation_description',
              )}
            </p>
          </div>
        </div>
      </Modal.Body>
      <Modal.Footer>
        <Button variant="borderless" className={styles.manage} onClick={onManage}>
          {t('share_conversation_manage_links')}
        </Button>
        <span className={styles.spring} />
        <Button
          variant="primary"
          disabled={isBusy}
          withIconStart={<UIIcon src={LinkGlyph} size="small" />}
          onClick={() => void copy()}
        >
          {t('copy_link')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
