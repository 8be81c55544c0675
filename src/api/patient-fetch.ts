import type { Agent } from 'undici';
import { buildSettings } from '#runtime/build-settings.ts';

let agent: Promise<Agent> | undefined;

/**
 * `fetch` for requests that may wait longer than five minutes for their answer, after which Node
 * gives up by itself. Limit the wait with `timedFetch`. An answer that falls silent once it has
 * begun fails. Not for pages.
 */
export const patientFetch: typeof fetch = async (input, init) => {
  agent ??= import('undici').then(
    ({ Agent }) =>
      new Agent({ headersTimeout: 0, bodyTimeout: buildSettings.answerSilenceLimitMs }),
  );
  const patiently: RequestInit & { dispatcher: Agent } = { ...init, dispatcher: await agent };
  return fetch(input, patiently);
};
