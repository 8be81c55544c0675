import { randomUUID } from 'node:crypto';
import { ConversationStore } from '../../assistant/conversation-store.ts';
import { sayTo } from '../../assistant/languages/translate.ts';
import type { RequestContext } from '../../request-context.ts';
import { AgentDesk } from '../agent-desk.ts';
import { contextOfRun } from '../agent-record.ts';

/**
 * Tells who has planned runs of an agent that they can't have it any more. It is a run that has failed, among those
 * that they look for.
 */
export function tellLostAgent(
  { appId, input }: { appId: string; input: string },
  context: RequestContext,
  scheduleId: string,
): void {
  const desk = new AgentDesk(context);
  const conversations = new ConversationStore(context);
  // Its present name is none of theirs.
  const before = desk.runs().find(({ agentId }) => agentId === appId);
  const title = (before && conversations.find(before.conversationId)?.conversation.title) ?? '';
  const text = sayTo(
    context.user,
    `${title ? `**${title}**` : 'This agent'} was deleted, or is no longer shared with you. Its schedule has stopped.`,
  );
  const run = desk.saveRun({
    id: randomUUID(),
    agentId: appId,
    versionId: '',
    scheduleId,
    startedMs: Date.now(),
    conversationId: randomUUID(),
    isPreview: false,
    status: 'failed',
  });
  const timestamp = new Date().toISOString();
  conversations.save({
    conversation: {
      id: run.conversationId,
      title,
      preview: text,
      created_ts: timestamp,
      updated_ts: timestamp,
      client_context: contextOfRun(run),
    },
    messages: [
      { id: randomUUID(), timestamp, message_type: { '.tag': 'user_message', text: input } },
      { id: randomUUID(), timestamp, message_type: { '.tag': 'assistant_message', text } },
    ],
  });
}
