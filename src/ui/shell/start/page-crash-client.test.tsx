/*
 * Runs the real client with a fake `fetch` and reads the bodies it would have sent. The first test
 * follows failures from the waiting reporter through the handover; the second plants one word
 * wherever a page could give it away and looks for it in all that leaves.
 */
import { type BrowserClient, getClient, makeFetchTransport } from '@sentry/browser';
import { expect, test, vi } from 'vitest';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { createWaitingCrashReporter } from '#runtime/errors/waiting-crash-reporter.ts';
import { startPageCrashClient } from './page-crash-client.ts';
import type { replayIntegration } from './session-recorder.ts';
import { setUpSessionRecording } from './session-recording.ts';

test('failures from before the client was loaded arrive, without what is private', async () => {
  const waiting = createWaitingCrashReporter();
  waiting.setTag('window_name', 'Launcher');
  waiting.withScope((scope) => {
    // The extra is hidden by its name, the address in the message by its form.
    scope.setExtra('accessToken', 'abc');
    waiting.getClient()?.captureException(new RangeError('too far at https://a.example/secret'));
  });
  waiting.getClient()?.captureException(new Error('Missing access token'));

  const sent = vi.fn<typeof fetch>(async () => new Response('{}'));
  const client = startPageCrashClient({
    dsn: 'https://key@collector.example/1',
    transport: (options) => makeFetchTransport(options, sent),
  });
  waiting.handOver(client);
  // Sent last: once it has arrived, the check that the ignored error is absent means something.
  client.getClient()?.captureMessage('later', 'warning');

  const bodies = () => sent.mock.calls.map(([, init]) => String(init?.body));
  await expect.poll(() => bodies().join()).toContain('later');
  const report = bodies().find((body) => body.includes('RangeError'));
  expect(report).toContain('too far at [address]');
  expect(report).toContain('"window_name":"Launcher"');
  expect(report).toContain('"accessToken":"[hidden]"');
  // The origin is cut off before addresses are replaced, so the path within the code survives.
  expect(report).toContain('"filename":"/src/runtime/errors/waiting-crash-reporter.ts"');
  expect(bodies().join()).not.toContain('Missing access token');
});

test('neither searches nor titles leave with what the user did', async () => {
  // The word stands in the label, the title, the text and the link, and below in the document's
  // title and the searches.
  document.body.innerHTML = `<main><button aria-label="Secret plan" title="Secret plan">Secret</button>
    <a href="https://docs.example/Secret-plan?q=secret">Secret</a></main>`;
  document.title = 'Secret plan';
  const sent = vi.fn<typeof fetch>(async () => new Response('{}'));
  const client = startPageCrashClient({
    dsn: 'https://key@collector.example/1',
    transport: (options) => makeFetchTransport(options, sent),
  });
  setCloudOrigin('https://cloud.example');
  history.pushState(null, '', '#/serp?query=secret');
  // Recording must run before the click and the next change of address, or neither would be in it.
  await setUpSessionRecording(true);
  document.querySelector('button')?.click();
  history.pushState(null, '', '#/stacks?query=secret');
  client.getClient()?.captureException(new Error('after that'));
  const replay =
    getClient<BrowserClient>()?.getIntegrationByName<ReturnType<typeof replayIntegration>>(
      'Replay',
    );
  // Sends what is recorded so far now, instead of at the recorder's own time.
  await replay?.flush();

  const decoder = new TextDecoder();
  // A body may be bytes or text; both have to be readable for the search below.
  const bodies = () =>
    sent.mock.calls.map(([, init]) =>
      init?.body instanceof Uint8Array ? decoder.decode(init.body) : String(init?.body),
    );
  await expect.poll(() => bodies().join()).toContain('after that');
  await expect.poll(() => bodies().join()).toContain('replay_recording');
  const all = bodies().join();
  expect(all).toContain('#/stacks');
  expect(all).toContain('main > button');
  // Regardless of case, since it was planted as 'Secret' and as 'secret'.
  expect(all).not.toMatch(/secret/i);
});
