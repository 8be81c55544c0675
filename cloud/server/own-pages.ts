import { requestIdHeader, resultHeader } from '#api/route.ts';

type Answer = (request: Request, signal: AbortSignal) => Promise<Response>;

/** Where the desktop application's pages live, on every machine. */
const pageOrigin = 'http://app.localhost';

/** What pages may read of an answer besides its body. */
const readableHeaders = [
  requestIdHeader,
  resultHeader,
  'x-havlund-metadata',
  'x-havlund-pdf-password-needed',
  'grpc-status',
  'grpc-message',
].join(', ');

/**
 * Lets the application's own pages make requests, and no others: in single-threaded mode they make
 * those of the whole application, so that developers see them in the browser's tools.
 */
export function allowOwnPages(answer: Answer): Answer {
  return async (request, signal) => {
    const { method, headers } = request;
    if (headers.get('origin') !== pageOrigin) return answer(request, signal);
    const asked = headers.get('access-control-request-headers');
    const isQuestion = method === 'OPTIONS' && headers.has('access-control-request-method');
    const response = isQuestion
      ? new Response(null, { status: 204 })
      : await answer(request, signal);
    response.headers.set('access-control-allow-origin', pageOrigin);
    response.headers.set('access-control-allow-credentials', 'true');
    response.headers.set('access-control-expose-headers', readableHeaders);
    response.headers.append('vary', 'origin');
    if (isQuestion) {
      response.headers.set('access-control-allow-methods', 'GET, HEAD, POST');
      if (asked) response.headers.set('access-control-allow-headers', asked);
      if (headers.has('access-control-request-private-network')) {
        response.headers.set('access-control-allow-private-network', 'true');
      }
    }
    return response;
  };
}
