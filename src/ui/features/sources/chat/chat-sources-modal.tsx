import { useAtomValue } from 'jotai';
import { hideModal } from '#ui/design/modal/show-modal.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { AddSourcesModal } from '../picker/add-sources-modal.tsx';
import { sourcesOf } from './conversation-sources.ts';

interface ChatSourcesModalProps {
  conversationId: string;
  logComposeEvent: LogComposeEvent;
}

/** What the next message of a chat takes along. */
export function ChatSourcesModal({ conversationId, logComposeEvent }: ChatSourcesModalProps) {
  const { addedAtom, uploads, add, remove } = sourcesOf(conversationId);
  return (
    <AddSourcesModal
      canExploreFolders
      sources={useAtomValue(addedAtom)}
      uploads={uploads}
      logComposeEvent={logComposeEvent}
      onAdd={(source) => add([source])}
      onRemove={remove}
      onClose={hideModal}
    />
  );
}
