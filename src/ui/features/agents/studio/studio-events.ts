/*
 * Builds the analytics events of the agent studio and reports those about a card together with the
 * version concerned. A caller of the hook passes an event builder and a card; the version is
 * chosen by the same rule as for opening, its number is fetched, and only then is the event sent.
 * Cards without an app skip the fetch and are reported without properties.
 */
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { eventBuilder } from '#analytics/events/event-builder.ts';
import { getp } from '#mesh/services.ts';
import { type AgentStudioCard, versionIdToOpen } from './studio-card.ts';

export const createAgentClickEvent = eventBuilder('click', 'create_agent');
export const editAgentClickEvent = eventBuilder('click', 'edit_agent');
export const agentStudioFilterSelectEvent = eventBuilder('select', 'agent_studio_filter');
export const assistantCardSelectEvent = eventBuilder('select', 'assistant_card');
export const agentStudioPageShownEvent = eventBuilder('shown', 'agent_studio_page');
export const agentCreationPageShownEvent = eventBuilder('shown', 'agent_creation_page');

type CardEventBuilder = typeof assistantCardSelectEvent;

/** Reports what the user does with an agent, and with which version of it. */
export function useCardEvents(): (
  build: CardEventBuilder,
  card: AgentStudioCard,
  options?: { shouldOpenDraft?: boolean },
) => void {
  const { reportQepEvent } = useAnalytics();
  return (build, card, options) => {
    const report = async () => {
      // A failed lookup costs only the number: the event still goes out, with `versionNumber`
      // undefined.
      const versionNumber = await findVersionNumber(card, options).catch(() => undefined);
      reportQepEvent(build(agentCardAnalyticsProperties(card, versionNumber)));
    };
    void report();
  };
}

/** Only agents that are built by talking have versions. */
export function agentCardAnalyticsProperties(card: AgentStudioCard, versionNumber?: number) {
  return card.v3App ? { appId: card.id, versionNumber } : {};
}

async function findVersionNumber(
  { v3App }: AgentStudioCard,
  options: { shouldOpenDraft?: boolean } | undefined,
): Promise<number | undefined> {
  // With 'v1' published and 'v2' the latest, this is 'v1', or 'v2' when the draft is wanted.
  const versionId = v3App && versionIdToOpen(v3App, options);
  return versionId
    ? (await getp('agentic-apps').getAppVersion(versionId)).versionNumber
    : undefined;
}
