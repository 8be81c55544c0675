import { useMemo } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';

/** The agent that events are about. */
export interface AgentAnalyticsContext {
  appId?: string | undefined;
  assistantAiToolId?: string | undefined;
  versionNumber?: number | undefined;
  veskActionSurface?: string | undefined;
}

/** The event with the agent in its properties. What it says itself counts. */
export function mergeAgenticAppEventProperties(
  event: QepEvent,
  context?: AgentAnalyticsContext,
): QepEvent {
  if (!context) return event;
  const { properties: own = {} } = event;
  const appId = own.appId ?? context.appId;
  const merged = Object.entries({
    appId,
    assistantAiToolId: own.assistantAiToolId ?? context.assistantAiToolId ?? appId,
    versionNumber: own.versionNumber ?? context.versionNumber,
    veskActionSurface: own.veskActionSurface ?? context.veskActionSurface,
  }).filter(([, value]) => value !== undefined && value !== '');
  if (merged.length === 0) return event;
  return { ...event, properties: { ...own, ...Object.fromEntries(merged) } };
}

/** Reports what users do with an agent, and with which version of it. */
export function useAgenticAppAnalytics({ appId, versionNumber }: AgentAnalyticsContext) {
  const { reportQepEvent } = useAnalytics();
  return useMemo(
    () => ({
      logAgenticAppEvent: (event: QepEvent) =>
        reportQepEvent(mergeAgenticAppEventProperties(event, { appId, versionNumber })),
    }),
    [reportQepEvent, appId, versionNumber],
  );
}
