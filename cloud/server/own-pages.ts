import { requestIdHeader, resultHeader } from '#api/route.ts';
import { isOwnListener } from '#runtime/local-connections.ts';

type Answer = (request: Request, signal: AbortSignal) => Promise<Response>;

/** Where the desktop application's pages live in its own browser, on every machine. */
const pageOrigin = 'http://app.localhost';
/** Where they live in the user's browser when there is no display: below a name that nobody else knows. */
const visitedOrigin = /^http:\/\/[\da-f]{32}\.localhost:(\d+)$/;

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
  const known = new Set([pageOrigin]);
  const isOwn = async (origin: string) => {
    const port = Number(visitedOrigin.exec(origin)?.[1]);
    // Another user of the machine could serve pages below such a name.
    if (!known.has(origin) && port && (await isOwnListener(port))) known.add(origin);
    return known.has(origin);
  };
  return async (request, signal) => {
    const { method, headers } = request;
    const origin = headers.get('origin');
    if (origin === null || !(await isOwn(origin))) return answer(request, signal);
    const asked = headers.get('access-control-request-headers');
    const isQuestion = method === 'OPTIONS' && headers.has('access-control-request-method');
    const response = isQuestion
      ? new Response(null, { status: 204 })
      : await answer(request, signal);
    response.headers.set('access-control-allow-origin', origin);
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
