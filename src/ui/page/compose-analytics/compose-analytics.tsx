/*
 * Completes the events of chat and writing screens before they are reported. The hook merges a
 * component's defaults with what a single call says, and the provider's reporter adds the page,
 * the chat's origin and the message. All components below one provider share that reporter and its
 * memory of the current message, so a prompt must be logged before the events that belong to it.
 */
import { createContext, type ReactNode, useContext, useMemo } from 'react';
import { actionSurface } from '#analytics/events/action-surface.ts';
import { type Analytics, useAnalytics } from '#analytics/events/analytics-context.ts';
import { currentRoutePath } from '#analytics/events/normalize-route.ts';
import { isEmbeddedWebExperience } from '#runtime/environment.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { chatOriginOf } from './chat-origin.ts';
import { isComposePrompt } from './compose-events.ts';

/** What one event says of itself beside its properties. */
export interface ComposeEventContext {
  /** The part of the page, such as "compose_chat_pane". */
  actionSurfaceComponent?: string | undefined;
  /**
   * Taken from here only for prompts; other events carry a model only if their own properties name
   * it.
   */
  llmModelName?: string | undefined;
  appId?: string | undefined;
  versionNumber?: number | undefined;
  conversationId?: string | undefined;
}

/** What all events of a component have in common. */
export interface ComposeEventDefaults extends ComposeEventContext {
  /**
   * Reported as chatSessionId.
   */
  currentSessionID?: string | undefined;
  actionSurface?: string | undefined;
}

export type LogComposeEvent = (event: QepEvent, context?: ComposeEventContext) => void;

const log = tagged('ComposeAnalyticsContext');

/**
 * Without a provider the value is undefined, by which the hook notices that it is missing.
 */
const ComposeAnalytics = createContext<
  ((event: QepEvent, context: ComposeEventDefaults) => void) | undefined
>(undefined);

/** Above every screen that tells what its users do while they chat or write. */
export function ComposeAnalyticsContextProvider({ children }: { children: ReactNode }) {
  const { reportQepEvent } = useAnalytics();
  // The reporter holds the count and the message id, so it must outlast renders. A new
  // reportQepEvent starts both afresh.
  const report = useMemo(() => createReporter(reportQepEvent), [reportQepEvent]);
  return <ComposeAnalytics value={report}>{children}</ComposeAnalytics>;
}

export function useComposeAnalyticsContext(defaults: ComposeEventDefaults = {}): {
  logComposeEvent: LogComposeEvent;
} {
  const report = useContext(ComposeAnalytics);
  if (!report) {
    throw new Error(
      'useComposeAnalyticsContext must be used within a ComposeAnalyticsContextProvider',
    );
  }
  // Taken apart so that the memo below depends on the values: callers may pass a new object at
  // each render and still get the same logComposeEvent.
  const { actionSurfaceComponent, llmModelName, appId, versionNumber } = defaults;
  const { conversationId, currentSessionID, actionSurface } = defaults;
  return useMemo(
    () => ({
      // An empty component falls back to the default. The model is replaced as soon as the key is
      // there, even by '' or undefined. The app and version fall back only on null or undefined,
      // so version 0 stands.
      logComposeEvent: (event, context = {}) =>
        report(event, {
          actionSurfaceComponent: context.actionSurfaceComponent || actionSurfaceComponent,
          llmModelName: 'llmModelName' in context ? context.llmModelName : llmModelName,
          appId: context.appId ?? appId,
          versionNumber: context.versionNumber ?? versionNumber,
          conversationId,
          currentSessionID,
          actionSurface,
        }),
    }),
    [
      report,
      actionSurfaceComponent,
      llmModelName,
      appId,
      versionNumber,
      conversationId,
      currentSessionID,
      actionSurface,
    ],
  );
}

/** Remembers to which message of which conversation the events belong. */
function createReporter(reportQepEvent: Analytics['reportQepEvent']) {
  let lastConversationId: unknown;
  let messageId: string | undefined;
  // Kept apart from lastConversationId, which follows every event. After a prompt in "a" and a
  // click in "b", the next prompt in "a" still gets position 1; only a prompt in "b" would start
  // the count again.
  const prompts = { count: 0, conversationId: undefined as unknown };

  return (event: QepEvent, context: ComposeEventDefaults): void => {
    // Read at each event, since the user may have changed pages since the hook ran. Without a
    // surface nothing below runs, so the count and message id stay as they were.
    const surface = actionSurface(currentRoutePath());
    if (!surface) {
      log.warnRemoteNoPii('logComposeEvent: veskActionSurface not set, no event will be logged');
      return;
    }
    const { properties: own = {} } = event;
    const conversationId = context.conversationId ?? own.conversationId;
    // An event of another conversation must not carry the message id of the one before.
    if (conversationId !== lastConversationId) messageId = undefined;
    lastConversationId = conversationId;

    // Spread last into the properties, so these values win over the event's own.
    const winning: Record<string, unknown> = {};
    if (isComposePrompt(event)) {
      messageId = crypto.randomUUID();
      if (prompts.conversationId !== conversationId) {
        prompts.count = 0;
        prompts.conversationId = conversationId;
      }
      // The first prompt gets 0. The count also rises when the event brings its own position.
      winning.resultPosition = own.resultPosition ?? prompts.count;
      prompts.count += 1;
      winning.llmModelName = own.llmModelName ?? context.llmModelName;
      winning.messageId = messageId;
    }
    const appId = own.appId ?? context.appId;
    if (appId) winning.appId = appId;
    const versionNumber = own.versionNumber ?? context.versionNumber;
    // Compared with undefined, so that version 0 is reported too.
    if (versionNumber !== undefined) winning.versionNumber = versionNumber;

    // Later entries win. The event's own properties replace the surface, the feature line and the
    // chat's origin, while the session, the conversation on this machine and the message id
    // replace the event's own.
    reportQepEvent({
      ...event,
      properties: {
        veskActionSurface: surface,
        featureLine: 'assist',
        ...chatOriginOf(context.conversationId),
        ...own,
        chatSessionId: context.currentSessionID,
        actionSurface:
          own.actionSurface ??
          context.actionSurface ??
          (isEmbeddedWebExperience() ? undefined : surface),
        clientConversationId: context.conversationId,
        actionSurfaceComponent: own.actionSurfaceComponent ?? context.actionSurfaceComponent,
        messageId,
        ...winning,
      },
    });
  };
}
