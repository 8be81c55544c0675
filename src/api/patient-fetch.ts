import type { Agent } from 'undici';

let agent: Promise<Agent> | undefined;

/**
 * `fetch` for requests that may wait longer than five minutes for their answer, after which Node
 * gives up by itself. Limit the wait with `timedFetch`. Not for pages.
 */
export const patientFetch: typeof fetch = async (input, init) => {
  agent ??= import('undici').then(({ Agent }) => new Agent({ headersTimeout: 0 }));
  const patiently: RequestInit & { dispatcher: Agent } = { ...init, dispatcher: await agent };
  return fetch(input, patiently);
};
