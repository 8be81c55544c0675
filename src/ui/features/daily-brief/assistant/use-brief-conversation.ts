import { useEffect, useState } from 'react';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { findBriefConversation } from './brief-conversation.ts';

export interface OpenedConversation {
  /** The id that the conversation has on this machine. */
  conversationId: string;
  isNew: boolean;
}

/** The chat about the user's day, or a new one. Undefined until it is open. */
export function useBriefConversation(): OpenedConversation | undefined {
  const [opened, setOpened] = useState<OpenedConversation>();
  useEffect(() => {
    let isCurrent = true;
    open().then(
      (conversation) => {
        if (isCurrent) setOpened(conversation);
      },
      (error: unknown) =>
        reportNonFatalError(ensureErrorObject(error), 'Failed to open the brief assistant'),
    );
    return () => {
      isCurrent = false;
    };
  }, []);
  return opened;
}

async function open(): Promise<OpenedConversation> {
  const service = getp('conversation');
  try {
    const known = await findBriefConversation();
    if (known) {
      const { id } = await service.getConversationByServerId(known);
      return { conversationId: id, isNew: false };
    }
  } catch {
    // The chat may have been deleted elsewhere, or the cloud is away.
  }
  return { conversationId: (await service.createNewConversation()).id, isNew: true };
}
