import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import type { Conversation } from '#chat-model/conversation.ts';
import type { Chat } from '#ui/features/chat/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import * as styles from './attached-sources.css.ts';
import { sourcesOf } from './conversation-sources.ts';

// Most questions go without any.
const AttachedList = latePart(async () => (await import('./attached-list.tsx')).AttachedList);

interface AttachedSourcesProps {
  chat: Pick<Chat, 'conversationId'> & {
    /** The images in this conversation count against the limit. */
    conversation: Pick<Conversation, 'messages'> | undefined;
  };
}

/** What the next message takes along, above the field that it is written in. */
export function AttachedSources({ chat: { conversation, conversationId } }: AttachedSourcesProps) {
  const { hasAnyAtom, countImages } = sourcesOf(conversationId);
  const hasAny = useAtomValue(hasAnyAtom);
  useEffect(() => countImages(conversation), [countImages, conversation]);
  return (
    <div className={styles.list}>{hasAny && <AttachedList conversationId={conversationId} />}</div>
  );
}
