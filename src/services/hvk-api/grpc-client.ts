import type { DescService } from '@bufbuild/protobuf';
import {
  type Client,
  Code,
  ConnectError,
  createClient,
  type Interceptor,
} from '@connectrpc/connect';
import { createGrpcWebTransport } from '@connectrpc/connect-web';
import { ApiResponseError, apiErrorTag } from '#api/api-response-error.ts';
import { cloudHosts } from '#api/cloud-hosts.ts';
import { requestIdHeader } from '#api/route.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject } from '#runtime/errors/ensure-error-object.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { RequestHeaders } from '#services/vesk-auth/contract.ts';
import { handleRefusal } from './auth-refusal.ts';
import { grpcCodeName } from './grpc-errors.ts';
import { limitMessages } from './limit-messages.ts';

const log = tagged('grpc/api-v2');

let replacedBaseUrl: string | undefined;

/** Sets the address for all clients that are made from now on. */
export function setGrpcBaseUrl(url: string): void {
  replacedBaseUrl = url;
}

/**
 * A client for one service of the cloud, which calls it in the user's name. Make one for each call:
 *
 *     const { object } = await createGrpcClient(VeskPersistentStore).getObject({ objectKey }, { signal });
 *
 * Calls have no time limit of their own. A silent connection ends after some minutes; whoever needs
 * it sooner aborts the signal. Failures are gRPC errors, see `classifyGrpcError`.
 */
export function createGrpcClient<Service extends DescService>(service: Service): Client<Service> {
  const baseUrl = replacedBaseUrl ?? `${cloudHosts().api}/web-grpc/2/`;
  const interceptors = [addHeaders, explainFailures];
  return createClient(
    service,
    createGrpcWebTransport({ baseUrl, interceptors, fetch: fetchOrExplain }),
  );
}

const addHeaders: Interceptor = (next) => async (request) => {
  const headers = await getp('vesk-auth').getApiV2HeadersWithAuth();
  logBackend(headers);
  for (const [name, value] of Object.entries(headers)) {
    if (value !== '' && !request.header.has(name)) request.header.set(name, String(value));
  }
  return next(request);
};

function logBackend(headers: RequestHeaders): void {
  if (headers['X-Havlund-Validation'] === 'val') {
    log.logRemoteNoPii('Using validation backend for gRPC API v2 requests');
  } else if (headers['X-Havlund-Backend'] === 'stage') {
    log.logRemoteNoPii('Using stage backend for gRPC API v2 requests');
  }
}

/** Gives failures the id of their request, and lets the sign-in renew a token that was refused. */
const explainFailures: Interceptor = (next) => async (request) => {
  const explain = async (thrown: unknown, headers?: Headers) => {
    const failure = ensureErrorObject(thrown);
    const isGrpcFailure = failure instanceof ConnectError;
    const requestId =
      headers?.get(requestIdHeader) ?? (isGrpcFailure && failure.metadata.get(requestIdHeader));
    if (requestId) Object.assign(failure, { havlundRequestId: requestId });
    if (!isGrpcFailure) return failure;
    const { code } = failure;
    Object.assign(failure, { grpcCode: code, grpcCodeName: grpcCodeName(code) });
    if (code === Code.Unauthenticated) await reportRefusal(failure, request.header);
    return failure;
  };
  async function* explainIn<Message>(messages: AsyncIterable<Message>, headers: Headers) {
    try {
      yield* messages;
    } catch (error) {
      throw await explain(error, headers);
    }
  }
  try {
    const response = await next(request);
    if (!response.stream) return response;
    return { ...response, message: explainIn(response.message, response.header) };
  } catch (error) {
    throw await explain(error);
  }
};

async function reportRefusal({ rawMessage }: ConnectError, sent: Headers): Promise<void> {
  const accessToken = sent.get('Authorization')?.replace(/^Bearer /, '');
  // Some servers explain in words instead of a tag: what helps most often is a new token.
  const tag = /^[a-z_]+$/.test(rawMessage) ? rawMessage : 'invalid_access_token';
  await handleRefusal(401, tag, { accessToken, clientId: '', customHeaders: {} });
}

/** What stands before the services refuses with a status and JSON, like a route. */
const fetchOrExplain: typeof fetch = async (input, init) => {
  const response = await fetch(input, init);
  // A gateway that gave up waiting: unlike other failures of gateways, the call may have been taken.
  if (response.status === 504) throw new ConnectError('HTTP 504', Code.DeadlineExceeded);
  if (response.status !== 401) return limitMessages(response);
  const { error } = await ApiResponseError.from('gRPC', response);
  throw new ConnectError(apiErrorTag(error) ?? 'HTTP 401', Code.Unauthenticated, response.headers);
};
