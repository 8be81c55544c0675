import { useAtomValue } from 'jotai';
import { hideModal } from '#ui/design/modal/show-modal.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { AddSourcesModal } from '../picker/add-sources-modal.tsx';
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
    />
  );
}
