import type { Agent } from 'undici';
import { buildSettings } from '#runtime/build-settings.ts';

let agent: Promise<Agent> | undefined;

/**
 * `fetch` for requests that may wait longer than five minutes for their answer, after which Node
 * gives up by itself. Limit the wait with `timedFetch`. An answer that falls silent once it has
 * begun fails. Not for pages.
 */
export const patientFetch: typeof fetch = async (input, init) => {
  // The rest of the package is in Node as well: a second copy would take 2 MB.
  agent ??= import('undici/lib/dispatcher/agent.js').then(
    ({ default: Agent }) =>
      new Agent({ headersTimeout: 0, bodyTimeout: buildSettings.answerSilenceLimitMs }),
  );
  const patiently: RequestInit & { dispatcher: Agent } = { ...init, dispatcher: await agent };
  return fetch(input, patiently);
};
