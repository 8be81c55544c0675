import { mergeMap } from 'rxjs';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { applicationFiles } from '../application-files.ts';
import { bridgedWindows$, whenMainPageListens } from './bridged-windows.ts';
import { bridgeChannels } from './channels.ts';
import type { FetchRequestRecord, FetchResponseRecord } from './fetch-records.ts';

const log = tagged('main/dev-fetch-bridge');

/**
 * For developers, in single-threaded mode: the main window's page makes all web requests of this
 * process, so that the browser's tools show them. Called once.
 */
export function installDevFetchBridge(): void {
  const pending = new Map<string, PromiseWithResolvers<Response>>();
  const fetchDirectly = globalThis.fetch;

  globalThis.fetch = async (input, init) => {
    const request = new Request(input, init);
    // Without these the page that is to make the requests would never be there.
    if (isForPages(request.url)) return fetchDirectly(request);
    request.signal.throwIfAborted();
    const id = Math.random().toString(36).slice(2);
    const answer = Promise.withResolvers<Response>();
    pending.set(id, answer);
    request.signal.addEventListener('abort', () => {
      pending.delete(id);
      answer.reject(request.signal.reason);
    });
    try {
      const page = await whenMainPageListens();
      page.send(bridgeChannels.devFetchRequest, id, await toRecord(request));
    } catch (error) {
      pending.delete(id);
      log.errorRemoteNoPii('Failed to send fetch request to renderer', error);
      answer.reject(error);
    }
    return answer.promise;
  };

  bridgedWindows$
    .pipe(mergeMap(({ window }) => window.page.receive(bridgeChannels.devFetchResponse)))
    .subscribe(([id, response, error]) => {
      const answer = pending.get(String(id));
      if (!answer) return;
      pending.delete(String(id));
      if (error) answer.reject(ensureErrorObject(error));
      else if (response) answer.resolve(toResponse(response as FetchResponseRecord));
      else answer.reject(new Error('No response received'));
    });
}

function isForPages(url: string): boolean {
  const { developmentServer } = applicationFiles.pages;
  return developmentServer !== undefined && url.startsWith(developmentServer);
}

async function toRecord(request: Request): Promise<FetchRequestRecord> {
  const { url, method, mode, credentials, cache, redirect, referrer, integrity } = request;
  return {
    url,
    method,
    mode,
    credentials,
    cache,
    redirect,
    referrer,
    integrity,
    headers: Object.fromEntries(request.headers),
    body: request.body ? new Uint8Array(await request.arrayBuffer()) : undefined,
  };
}

function toResponse({ body, status, statusText, headers }: FetchResponseRecord): Response {
  // Answers such as 204 may not even have an empty body.
  return new Response(body.length > 0 ? body : null, { status, statusText, headers });
}
