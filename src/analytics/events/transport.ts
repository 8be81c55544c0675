/*
 * Sends a batch of event entries over one of three channels, picked by the type of the transport.
 * Each gets the same argument, an object with event_entries; for "fetch" it is turned into a JSON
 * request here, the others leave that to their client. A failure has to come out as a rejection,
 * since Logger takes a batch off the disk once this resolves.
 */
import { ApiResponseError } from '#api/api-response-error.ts';
import type { EventEntry } from './event-entries.ts';

export const TRANSPORT_TYPE = { apiv2: 'apiv2', fetch: 'fetch', sdk: 'sdk' } as const;
export const QEP_EVENT_LOGGING_NAMESPACE = 'qep_event_logging';
export const LOG_EVENTS_ENDPOINT = 'log_events';

/** Path of the endpoint on web hosts. */
export const logEventsPath = `/2/${QEP_EVENT_LOGGING_NAMESPACE}/${LOG_EVENTS_ENDPOINT}`;

interface LogEventsArgument {
  event_entries: EventEntry[];
}

/** The way to the cloud, which depends on where the page runs. */
export type Transport =
  | { type: 'fetch'; fetch: (path: string, request: RequestInit) => Promise<Response> }
  | {
      type: 'apiv2';
      apiV2Client: {
        ns(namespace: string): {
          rpc(name: string, argument: LogEventsArgument, options: object): Promise<unknown>;
        };
      };
    }
  | {
      type: 'sdk';
      sdk: { qepEventLoggingLogEvents(argument: LogEventsArgument): Promise<unknown> };
    };

/** Sends a batch. Fails when the cloud didn't take it. */
export async function addEvents(
  event_entries: EventEntry[],
  transport: Transport,
): Promise<unknown> {
  switch (transport.type) {
    case 'fetch': {
      const response = await transport.fetch(logEventsPath, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ event_entries }),
      });
      // A fetch also resolves for an error status. Without this check Logger would count the batch
      // as sent and remove it. The status decides what follows there: 503 is tried again, 400
      // drops the batch.
      if (!response.ok) throw await ApiResponseError.from(logEventsPath, response);
      return response;
    }
    case 'apiv2': {
      const routes = transport.apiV2Client.ns(QEP_EVENT_LOGGING_NAMESPACE);
      return routes.rpc(LOG_EVENTS_ENDPOINT, { event_entries }, {});
    }
    case 'sdk':
      return transport.sdk.qepEventLoggingLogEvents({ event_entries });
    default:
      // Fails the type check as soon as a transport type is added without a case.
      return transport satisfies never;
  }
}
