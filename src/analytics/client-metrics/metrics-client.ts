/*
 * Gives three different ways to the cloud the same face: a client with routes in namespaces, a
 * plain fetch and an SDK. Each adaptor passes the request on unchanged and brings the answer into
 * one shape. Failures are not caught here but reach the caller as rejections.
 */
import { isRecord } from '#mesh/is-record.ts';
import type { RecordRequest, RecordResponse } from './record-request.ts';

/** The way to the cloud. */
export interface MetricsClient {
  clientMetricsRecord(request: RecordRequest): Promise<{ result?: RecordResponse | undefined }>;
}

export type ClientFactory = () => Promise<MetricsClient>;

/** A client of the cloud whose routes stand in namespaces. */
export interface NamespacedClient {
  ns(namespace: string): RouteNamespace;
}

interface RouteNamespace {
  rpc(route: string, argument: RecordRequest, options: object): Promise<unknown>;
}

export function GetClientMetricsRoutes(client: NamespacedClient): RouteNamespace {
  return client.ns('client_metrics');
}

export function clientBaseAdaptor(client: NamespacedClient): MetricsClient {
  return {
    async clientMetricsRecord(request) {
      // The call resolves to the result itself, so it is wrapped before the common check.
      const result = await GetClientMetricsRoutes(client).rpc('record', request, {});
      return toAnswer({ result });
    },
  };
}

export type FetchFunction = (path: string, init: RequestInit) => Promise<Response>;

export function clientFetchAdaptor(fetch: FetchFunction): MetricsClient {
  return {
    async clientMetricsRecord(request) {
      const response = await fetch('/api/2/client_metrics/record', {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify(request),
      });
      // A fetch also resolves for an error status. Without this check, the body of a refusal would
      // be read as an answer.
      if (!response.ok) throw new RefusedRequestError(response);
      return toAnswer(await response.json());
    },
  };
}

export interface MetricsSdk {
  clientMetricsRecord(request: RecordRequest): Promise<{ result?: unknown }>;
}

export function clientSDKAdaptor(sdk: MetricsSdk): MetricsClient {
  return {
    async clientMetricsRecord(request) {
      const { result } = await sdk.clientMetricsRecord(request);
      return toAnswer({ result });
    },
  };
}

/** Keeps the status, which tells whether the report may have arrived all the same. */
class RefusedRequestError extends Error {
  /**
   * Read by whoever decides about repeating a request; the message alone holds just the status
   * text.
   */
  readonly status: number;

  constructor({ status, statusText }: Response) {
    super(statusText);
    this.status = status;
  }
}

/** All fields of an answer are optional: whoever reads one copes without it. */
function toAnswer(answer: unknown): { result?: RecordResponse | undefined } {
  // Anything without an object as its result becomes an empty answer instead of an error. The
  // fields inside are not checked, so a reader can't rely on their types.
  if (!isRecord(answer) || !isRecord(answer.result)) return {};
  return { result: answer.result };
}
