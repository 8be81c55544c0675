import { useAtomValue } from 'jotai';
import { useNavigate } from 'react-router';
import { hideModal } from '#ui/design/modal/show-modal.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { AddAppsUpsellBanner } from '../invitations/add-apps-upsell-banner.tsx';
import { useAddAppsOffer } from '../invitations/use-add-apps-offer.ts';
import { AddSourcesModal } from '../picker/add-sources-modal.tsx';
import * as styles from './attached-sources.css.ts';
import { sourcesOf } from './conversation-sources.ts';

export interface ChatSourcesModalProps {
  conversationId: string;
  logComposeEvent: LogComposeEvent;
  onClose?: (() => void) | undefined;
}

/** What the next message of a chat takes along. For `showModal`. */
export function ChatSourcesModal({
  conversationId,
  logComposeEvent,
  onClose,
}: ChatSourcesModalProps) {
  const { addedAtom, uploads, add, remove } = sourcesOf(conversationId);
  return (
    <AddSourcesModal
      canExploreFolders
      sources={useAtomValue(addedAtom)}
      uploads={uploads}
      logComposeEvent={logComposeEvent}
      onAdd={(source) => add([source])}
      onRemove={remove}
      onClose={() => {
        hideModal();
        onClose?.();
      }}
    >
      <AddAppsInvitation />
    </AddSourcesModal>
  );
}

/** Without apps there is little to be found here. */
function AddAppsInvitation() {
  const navigate = useNavigate();
  const { isOffered, dismiss } = useAddAppsOffer();
  if (!isOffered) return null;
  return (
    <div className={styles.invitation}>
      <AddAppsUpsellBanner
        actionSurface="chat"
        actionElement="add_chat_sources"
        onOpenAddApps={() => {
          hideModal();
          void navigate('/settings/apps');
        }}
        onDismiss={dismiss}
      />
    </div>
  );
}
