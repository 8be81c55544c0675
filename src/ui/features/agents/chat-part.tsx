import type { Chat, ChatPart } from '#ui/features/chat/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useAgenticAppRunContext } from './run/run-of-chat.ts';

const AgentRunSidebar = latePart(
  async () => (await import('./run/agent-run-sidebar.tsx')).AgentRunSidebar,
);

/** Beside the run of an agent: whose it is, what it knows, and what it has done before. */
function AgentOfRun({ chat }: { chat: Chat }) {
  const run = useAgenticAppRunContext(chat.conversationId, chat.conversation);
  return run && <AgentRunSidebar key={run.appId} run={run} conversation={chat.conversation} />;
}

const part: ChatPart = { besidePane: [{ id: 'agent-run', order: 10, Component: AgentOfRun }] };

export default part;
