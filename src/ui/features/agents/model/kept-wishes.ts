import { getp } from '#mesh/services.ts';
import { type KeptField, keepUnsentText } from '#ui/thread/prompt/keep-unsent-text.ts';

const agents = getp('agentic-apps');

/** Agents that may have begun with a wish whose end this machine hasn't seen. */
const mostNewAgents = 3;

/** Where the wish for a new agent is written. */
export const newAgentField = 'new-agent';

/** Has what is written for a new agent on the disk as well, until the agent has begun. */
export function keepNewAgentWish(): KeptField {
  return keepUnsentText(newAgentField, async (wish) => {
    const own = (await agents.listApps()).filter(({ listScope }) => listScope === 'own');
    const newest = own.sort((one, other) => other.createdAtMs - one.createdAtMs);
    const found = newest.slice(0, mostNewAgents).map(({ appId }) => hasHeard(appId, wish));
    return (await Promise.all(found)).includes(true);
  });
}

/** Where an agent's builder is told what should be different. */
export const builderField = (appId: string) => `build-${appId}`;

/** Has what is written there on the disk as well, until the builder has heard it. */
export function keepBuilderWish(appId: string): KeptField {
  return keepUnsentText(builderField(appId), (wish) => hasHeard(appId, wish));
}

async function hasHeard(appId: string, wish: string): Promise<boolean> {
  const { messages } = await agents.getBuildAppConversationHistory(appId);
  return messages.some(
    ({ messageType }) =>
      messageType.case === 'userMessage' && messageType.value.text.trim() === wish.trim(),
  );
}
