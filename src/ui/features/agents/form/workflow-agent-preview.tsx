/*
 * Runs a throwaway chat with a workflow agent beside its form. The outer component only turns the
 * agent into a key and a model; the inner one draws a conversation id, launches the chat once the
 * pane opens and has the conversation deleted when it unmounts.
 */
import { Suspense, useEffect, useState } from 'react';
import { createChatLaunchRequest } from '#chat-model/launch-request.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import { ConversationChatPane, launchChat } from '#ui/features/chat/entry.ts';

/** A chat with the agent as it is now. Each change of the agent begins another one. */
export function WorkflowAgentPreview({ agent }: { agent: WorkflowAgent }) {
  // A new `updatedAtMs` remounts the chat: the old one's cleanup runs and a new id is drawn. An
  // empty model becomes 'default'.
  return <PreviewChat key={agent.updatedAtMs} model={agent.model || 'default'} />;
}

function PreviewChat({ model }: { model: string }) {
  const { t } = useTranslation();
  const [conversationId] = useState(() => `agent-preview-${crypto.randomUUID()}`);
  useEffect(
    () => () => {
      getp('conversation')
        .deleteConversations([conversationId])
        .catch(() => {});
    },
    [conversationId],
  );
  const scenarioMeta = { type: 'workflow_agent', workflowAgentId: 'preview', model };
  return (
    <Suspense>
      <ConversationChatPane
        isQuiet
        variant="workflow-agent-preview"
        conversationId={conversationId}
        placeholder={t('apps_v3_preview_input_placeholder')}
        onOpen={(chat) =>
          void launchChat(chat, createChatLaunchRequest('workflow_agent', { scenarioMeta }))
        }
      />
    </Suspense>
  );
}
