import { Subject } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { startTestProcess } from '#runtime/test-process.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import type { SurveyAttributes, SurveyEvent } from '#services/survey-feedback/contract.ts';
import { createSurveyClient, type SurveyClient } from './survey-client.ts';
import { SurveyClientAdapter } from './survey-client-adapter.ts';
import { useSurveyIntegration } from './use-survey-integration.ts';

const patience = { timeout: 20_000 };
const text = { fontWeight: 400, fontSize: 14, lineHeight: 20 };
const styles = { question: text, caption: text };

// A test below changes the hash, which would otherwise carry over to whatever runs next.
afterEach(() => {
  location.hash = '';
});

test('the client learns all that is known of the user, from the first news on', () => {
  const client = {
    setUserId: vi.fn(),
    setAttributes: vi.fn(),
    track: vi.fn(),
    on: vi.fn(),
    dispose: vi.fn(),
  } satisfies SurveyClient;
  const createClient = vi.fn(() => client);
  const events = new Subject<SurveyEvent>();
  const attributes = new Subject<SurveyAttributes>();
  const notify = () => {};
  const adapter = new SurveyClientAdapter('e', events, attributes, notify, notify, createClient);
  // Subscribing alone makes no client; the first value does.
  expect(createClient).not.toHaveBeenCalled();

  attributes.next({ publicUserId: 'u', isInternal: false });
  // Has no user id, so setUserId stays at one call, yet the attributes sent still include 'u' from
  // the first update.
  attributes.next({ isInternal: true });
  events.next({ event: 'searched', properties: { a: 1 } });
  expect(createClient).toHaveBeenCalledOnce();
  expect(client.setUserId.mock.calls).toEqual([['u']]);
  expect(client.setAttributes.mock.lastCall).toEqual([{ publicUserId: 'u', isInternal: true }]);
  expect(client.track.mock.calls).toEqual([['searched', { a: 1 }]]);

  adapter.dispose();
  // Nobody is subscribed any more, so this neither reaches the old client nor makes a new one.
  events.next({ event: 'late', properties: {} });
  expect(client.dispose).toHaveBeenCalledOnce();
  expect(client.track).toHaveBeenCalledOnce();
});

test('a survey shows when its page says so, and goes when the user goes elsewhere', async () => {
  // Answers each event, and nothing else, by asking to be shown 99 pixels high. The configure
  // message therefore brings up nothing.
  const page = `<script>onmessage = ({ data }) => {
    if (data.type === 'event') parent.postMessage({ type: 'presented', height: 99 }, '*');
  }</script>`;
  // A blob URL has the origin of the page that made it, so the client's origin check accepts the
  // answers.
  const pageUrl = URL.createObjectURL(new Blob([page], { type: 'text/html' }));
  const options = { environmentId: 'e', pageUrl, dismissOnPageChange: true, styles };
  const client = createSurveyClient(options);
  const notifications: string[] = [];
  client.on('presented', () => notifications.push('presented'));
  client.on('closed', () => notifications.push('closed'));

  const frame = document.querySelector<HTMLIFrameElement>(`iframe[src="${pageUrl}"]`);
  // Comes from the window itself and not from the frame, so the client must ignore it. If it
  // counted, the frame would open at the default 240 pixels, and the later 99 would be dropped
  // because the frame is no longer hidden.
  postMessage({ type: 'presented' }, '*');
  client.track('searched', {});
  // The frame has no border, so its offsetHeight equals the height the page asked for; while
  // hidden it is 0.
  await vi.waitFor(() => expect(frame?.offsetHeight).toBe(99), patience);
  // The client closes the survey by itself on a hash change; this page never answers "closed".
  location.hash = '#/elsewhere';
  await vi.waitFor(() => expect(notifications).toEqual(['presented', 'closed']), patience);
  expect(frame?.offsetHeight).toBe(0);
  client.dispose();
  expect(frame?.isConnected).toBe(false);
});

test('only windows with surveys report that one was shown', async () => {
  const presented = new Subject<void>();
  const reported: QepEvent[] = [];
  const others = startTestProcess();
  others.provide('feedback', {
    _listenForSurveyPublishEvent: () => new Subject(),
    _listenForSurveyAttributes: () => new Subject(),
    listenForSurveyPresented: () => presented,
  });
  others.provide('product-logging', {
    async reportQepEvent(event) {
      reported.push(event);
      return event;
    },
  });
  const props = { surface: 'desktop', environmentId: 'e', publicAccountId: 'p' };
  const { rerender } = await renderHook(
    (disabled = false) => useSurveyIntegration({ ...props, disabled }),
    { initialProps: false },
  );
  // A Subject drops values that come before anyone listens, so the hook must have subscribed
  // before next is called.
  await vi.waitFor(() => expect(presented.observed).toBe(true), patience);
  presented.next();
  await vi.waitFor(() => expect(reported).toHaveLength(1), patience);
  expect(reported[0]?.properties).toMatchObject({ veskSurface: 'desktop', externalUserId: 'p' });
  // Disabling the hook while it is mounted must end its subscription too.
  await rerender(true);
  await vi.waitFor(() => expect(presented.observed).toBe(false), patience);
});
