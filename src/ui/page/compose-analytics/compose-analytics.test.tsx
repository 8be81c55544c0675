/*
 * Runs the hook under its real provider, with a reporter that only collects the events in an
 * array. The page comes from the location's hash, and the tests compare the properties with which
 * the events arrive.
 */
import { type ReactNode, useContext } from 'react';
import { beforeEach, expect, it } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { AnalyticsContextProvider } from '#analytics/events/analytics-context.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import {
  ComposeAnalyticsContextProvider,
  useComposeAnalyticsContext,
} from './compose-analytics.tsx';
import { addSourceClickEvent, composePromptSentEvent } from './compose-events.ts';

const reported: QepEvent[] = [];
// Emptied in place, because Analytics pushes into this same array.
beforeEach(() => {
  reported.length = 0;
  location.hash = '#/chat';
});

function Analytics({ children }: { children: ReactNode }) {
  const analytics = useContext(AnalyticsContextProvider);
  // Made anew at each render, so a second render would also give the provider a new reporter whose
  // count begins at 0. The first test logs everything through the function of one render.
  const reportQepEvent = async (event: QepEvent) => {
    reported.push(event);
    return event;
  };
  return (
    <AnalyticsContextProvider value={{ ...analytics, reportQepEvent }}>
      <ComposeAnalyticsContextProvider>{children}</ComposeAnalyticsContextProvider>
    </AnalyticsContextProvider>
  );
}

it('counts the prompts of a conversation, and events belong to the last one', async () => {
  // The defaults name no conversation, so the reporter takes it from each event's own properties.
  const { result } = await renderHook(
    () => useComposeAnalyticsContext({ actionSurfaceComponent: 'pane', llmModelName: 'tide' }),
    { wrapper: Analytics },
  );
  const { logComposeEvent } = result.current;
  const prompt = composePromptSentEvent({ conversationId: 'a' });
  // The same event object is sent twice: position and message id come from the reporter, not from
  // the event.
  logComposeEvent(prompt);
  logComposeEvent(prompt, { llmModelName: '' });
  logComposeEvent(addSourceClickEvent({ conversationId: 'a' }), { actionSurfaceComponent: 'menu' });
  // Another conversation clears the message id, so the event after it gets none either, although
  // it is back in "a".
  logComposeEvent(addSourceClickEvent({ conversationId: 'b', actionSurface: 'own' }));
  logComposeEvent(addSourceClickEvent({ conversationId: 'a' }));

  const [first, second, ...others] = reported.map(({ properties }) => properties);
  const common = { veskActionSurface: 'conversation_page', featureLine: 'assist' };
  expect(first).toMatchObject({ ...common, resultPosition: 0, llmModelName: 'tide' });
  expect(second).toMatchObject({ resultPosition: 1, llmModelName: '' });
  // This would also fail if neither prompt had an id.
  expect(second?.messageId).not.toBe(first?.messageId);
  expect(others).toMatchObject([
    { messageId: second?.messageId, actionSurfaceComponent: 'menu' },
    { messageId: undefined, actionSurface: 'own', actionSurfaceComponent: 'pane' },
    { messageId: undefined },
  ]);
});

it('reports nothing from a page without a name', async () => {
  // No action surface belongs to this path, so the reporter returns before it sends anything.
  location.hash = '#/nowhere';
  const { result } = await renderHook(() => useComposeAnalyticsContext(), { wrapper: Analytics });
  result.current.logComposeEvent(addSourceClickEvent());
  expect(reported).toEqual([]);
});
