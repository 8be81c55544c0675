import type { Agent } from 'undici';
import { buildSettings } from '#runtime/build-settings.ts';
import { loadOnce } from '#runtime/load-once.ts';

// The rest of the package is in Node as well: a second copy would take 2 MB.
const loadAgent = loadOnce(async (): Promise<Agent> => {
  const { default: Agent } = await import('undici/lib/dispatcher/agent.js');
  return new Agent({ headersTimeout: 0, bodyTimeout: buildSettings.answerSilenceLimitMs });
});

/**
 * `fetch` for requests that may wait longer than five minutes for their answer, after which Node
 * gives up by itself. Limit the wait with `timedFetch`. An answer that falls silent once it has
 * begun fails. Not for pages.
 */
export const patientFetch: typeof fetch = async (input, init) => {
  const dispatcher = await loadAgent();
  const patiently: RequestInit & { dispatcher: Agent } = { ...init, dispatcher };
  return fetch(input, patiently);
};
