/*
 * Runs the cowork service in a test process where the services it depends on are replaced by small
 * fakes. Each API call is recorded in `calls` and then answered from `answers`; a route without an
 * entry gets an empty object. A run must be disposed of before the next one starts, as the service
 * is registered under a fixed name.
 */
import type { RouteName } from '#api/route-table.ts';
import { runtime } from '#mesh/services.ts';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { startService } from '#runtime/service-starter.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { startCoworkAgentService } from '../start-cowork-agent-service.ts';

type Answers = Partial<Record<RouteName, () => unknown>>;
export type AnsweredCowork = Awaited<ReturnType<typeof startWithAnswers>>;

/** The service with a cloud that answers what a test tells it to, and nothing to all else. */
export async function startWithAnswers(given: Answers = {}) {
  setCloudOrigin('http://127.0.0.1:9');
  const window = startTestProcess();
  const calls: [RouteName, Record<string, unknown>][] = [];
  const opened: string[] = [];
  // The same object is returned to the test, so entries changed later take effect with the next
  // call. Entries in `given` replace the default.
  const answers: Answers = {
    codingAgentUserInteraction: () => {
      // The last call is the one being answered, because it is recorded before its answer is
      // looked up. The message's own ID is sent back, which marks this as the answer to it.
      const { id } = JSON.parse(String(calls.at(-1)?.[1].user_message));
      return { agent_message: JSON.stringify({ id, result: { turn: { id: 't1' } } }) };
    },
    ...given,
  };
  window.provide('hvk-api', {
    callApiV2: async (name, argument) => {
      calls.push([name, { ...argument }]);
      // Each test knows what its routes answer.
      return ((await answers[name]?.()) ?? {}) as never;
    },
  });
  const account = { account_id: 'maya', uid: '5', home_path: '/Maya', linked_user_id: '7' };
  window.provide('vesk-auth', { getCurrentAccount: async () => account });
  window.provide('pelloc-utils', { safeOpenURL: async (url) => void opened.push(url) });
  window.provide('experimentation', { getCachedOrFetchFeatureValue: async () => 'OFF' });
  await startService('cowork-agent', startCoworkAgentService, 'nonFatal');
  return {
    cowork: window.getp('cowork-agent'),
    window,
    calls,
    answers,
    opened,
    // The arguments of all calls to one route, in the order in which they were made.
    callsOf: (name: RouteName) =>
      calls.filter(([called]) => called === name).map(([, argument]) => argument),
    [Symbol.dispose]() {
      runtime.discoveryInstance.remove('cowork-agent');
      window.stop();
    },
  };
}
