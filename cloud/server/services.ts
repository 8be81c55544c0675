/*
 * Collects the services of the parts in one router and turns each method into a page handler,
 * keyed by its address. A call is converted from a fetch request, carries the request context to
 * the handler and is converted back. An interceptor around all of them turns a CloudError into a
 * ConnectError.
 */
import {
  Code,
  ConnectError,
  createConnectRouter,
  createContextValues,
  type Interceptor,
} from '@connectrpc/connect';
import {
  type UniversalHandler,
  universalServerRequestFromFetch,
  universalServerResponseToFetch,
} from '@connectrpc/connect/protocol';
import { CloudError } from '../cloud-error.ts';
import type { CloudPart, PageHandler } from '../cloud-part.ts';
import { requestContextKey } from '../request-context.ts';

const address = '/web-grpc/2';

/** The gRPC-web services of all parts. */
export function servicePages(parts: readonly CloudPart[]): Record<string, PageHandler> {
  // With the other two protocols off, gRPC-web is the only one left.
  const router = createConnectRouter({
    grpc: false,
    connect: false,
    interceptors: [explainRefusals],
  });
  for (const part of parts) part.services?.(router);
  return Object.fromEntries(
    router.handlers.map((handler) => [`${address}${handler.requestPath}`, answerWith(handler)]),
  );
}

function answerWith(handler: UniversalHandler): PageHandler {
  return async (request, context) => {
    const contextValues = createContextValues().set(requestContextKey, context);
    const call = universalServerRequestFromFetch(request, {});
    const answer = await handler({ ...call, contextValues, signal: context.signal });
    return universalServerResponseToFetch(answer);
  };
}

/** Handlers refuse services as they refuse routes. */
const explainRefusals: Interceptor = (next) => async (request) => {
  try {
    const response = await next(request);
    // A stream is returned before its messages are read, so what fails later never reaches the
    // catch below. explainIn() wraps the messages to catch it there.
    if (!response.stream) return response;
    return { ...response, message: explainIn(response.message) };
  } catch (error) {
    throw explain(error);
  }
};

async function* explainIn<Message>(messages: AsyncIterable<Message>): AsyncIterable<Message> {
  try {
    yield* messages;
  } catch (error) {
    throw explain(error);
  }
}

function explain(error: unknown): unknown {
  // Other errors pass unchanged.
  if (!(error instanceof CloudError)) return error;
  // A status outside the table, such as 500, becomes Unknown.
  const code = codes[error.status] ?? Code.Unknown;
  return new ConnectError(error.tag, code, undefined, undefined, error);
}

const codes: Readonly<Record<number, Code>> = {
  400: Code.InvalidArgument,
  401: Code.Unauthenticated,
  403: Code.PermissionDenied,
  404: Code.NotFound,
  409: Code.FailedPrecondition,
  429: Code.ResourceExhausted,
  503: Code.Unavailable,
};
