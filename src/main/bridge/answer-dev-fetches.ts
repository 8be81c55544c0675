/*
 * Performs each request record with the page's own `fetch` and sends the outcome back under the id
 * it came with. Requests run side by side and may finish in another order, so the id alone pairs
 * them.
 */
import type { PageBridgeHost } from '#host/page-bridge.ts';
import { bridgeChannels } from './channels.ts';
import type { FetchRequestRecord, FetchResponseRecord } from './fetch-records.ts';

/** For developers: makes the main process's web requests, so that the browser's tools show them. */
export function answerDevFetches(host: PageBridgeHost): void {
  host.receive(bridgeChannels.devFetchRequest, async (id, request) => {
    // A failure is sent too, as a second value behind an undefined response.
    const answer = await perform(request as FetchRequestRecord).then(
      (response) => [response],
      (error: unknown) => [undefined, error],
    );
    host.send(bridgeChannels.devFetchResponse, id, ...answer);
  });
}

async function perform({ url, ...init }: FetchRequestRecord): Promise<FetchResponseRecord> {
  const response = await fetch(new Request(url, init));
  const { status, statusText, type, redirected } = response;
  return {
    status,
    statusText,
    type,
    redirected,
    url: response.url,
    headers: Object.fromEntries(response.headers),
    body: new Uint8Array(await response.arrayBuffer()),
  };
}
