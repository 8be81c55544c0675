/*
 * Turns the choice of a tone or template into a message to the agent "write". The message text is
 * built from the loaded lists, and the draft as it is on the screen goes along in the payload. The
 * choice is also kept in the selection, so later payloads carry it too.
 */
import {
  getTemplateRewriteMessage,
  getToneRewriteMessage,
  useAssistTemplates,
  useComposeVoices,
} from '#ui/features/compose/entry.ts';
import { ask } from '../assistant/ask.ts';
import type { Chat } from '../chat-part.ts';
import type { WriteDraft } from './use-write-draft.ts';
import type { WriteSelection } from './write-payload.ts';

/** Has the draft written anew in another tone or by another template. */
export function useRewriting(chat: Chat, write: WriteDraft) {
  const { templates = [] } = useAssistTemplates(write.selection.templateId);
  const { voices = [] } = useComposeVoices(write.selection.voiceId);
  const rewrite = (text: string, change: WriteSelection) => {
    // The change is handed over directly, because `write` still holds the selection of this
    // render: `select` shows its effect with the next one.
    const agentPayload = write.getAgentPayload(change);
    write.select(change);
    void ask(chat, text, {
      agentIds: ['write'],
      request: {
        ...(agentPayload && { agentPayload }),
        source: 'compose_editor_pane',
        sourceInfo: { name: 'compose_editor_pane' },
      },
    });
  };
  return {
    rewriteInTone: (voiceId: string) =>
      rewrite(getToneRewriteMessage(voiceId, voices), { voiceId }),
    rewriteByTemplate: (templateId: string) =>
      rewrite(getTemplateRewriteMessage(templateId, templates), { templateId }),
  };
}
