import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useNavigate } from 'react-router';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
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
  /** Limits the dialog to one certain thing, such as a video. */
  choice?: SourceChoice;
}

export interface SourceChoice {
  /** The extensions of the files that are offered, such as "mp4". */
  extensions: readonly string[];
  isSingle?: boolean;
  /** Gets what was added, if anything was. Answers what is wrong with it; then the dialog stays. */
  onChosen: (added: readonly ChatSource[]) => string | undefined;
}

/** What the next message of a chat takes along. For `showModal`. */
export function ChatSourcesModal({
  conversationId,
  logComposeEvent,
  onClose,
  choice,
}: ChatSourcesModalProps) {
  const { addedAtom, uploads, add, remove } = sourcesOf(conversationId);
  const sources = useAtomValue(addedAtom);
  const [formerIds] = useState(() => new Set(sources.map(getChatSourceUuid)));
  const [errorMessage, setErrorMessage] = useState<string>();
  const findFault = () => {
    const added = sources.filter((source) => !formerIds.has(getChatSourceUuid(source)));
    return added.length > 0 ? choice?.onChosen(added) : undefined;
  };
  return (
    <AddSourcesModal
      scopedFolderSearchEnabled
      sources={sources}
      {...(choice && { allowedExtensions: choice.extensions })}
      singleSelect={choice?.isSingle ?? false}
      errorMessage={errorMessage}
      uploads={uploads}
      logComposeEvent={logComposeEvent}
      onAdd={(source) => {
        setErrorMessage(undefined);
        add([source]);
      }}
      onRemove={(uuid) => {
        setErrorMessage(undefined);
        remove(uuid);
      }}
      onClose={() => {
        const fault = findFault();
        if (fault) return setErrorMessage(fault);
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
