import type { Dispatcher } from 'undici';
import { buildSettings } from '#runtime/build-settings.ts';
import { loadOnce } from '#runtime/load-once.ts';
import { readMachineProxy } from '#runtime/machine-proxy.ts';

// The rest of the package is in Node as well: a second copy would take 2 MB.
const loadAgent = loadOnce(async (): Promise<Dispatcher> => {
  const limits = { headersTimeout: 0, bodyTimeout: buildSettings.answerSilenceLimitMs };
  const proxy = readMachineProxy();
  if (proxy) {
    const { EnvHttpProxyAgent } = await import('undici');
    return new EnvHttpProxyAgent({ ...limits, ...proxy });
  }
  const { default: Agent } = await import('undici/lib/dispatcher/agent.js');
  return new Agent(limits);
});

/**
 * `fetch` for requests that may wait longer than five minutes for their answer, after which Node
 * gives up by itself. Limit the wait with `timedFetch`. An answer that falls silent once it has
 * begun fails. Not for pages.
 */
export const patientFetch: typeof fetch = async (input, init) => {
  const dispatcher = await loadAgent();
  const patiently: RequestInit & { dispatcher: Dispatcher } = { ...init, dispatcher };
  return fetch(input, patiently);
};
