/*
 * Builds the function that answers requests: a path of the API goes to its route, any other to a
 * page. The tables of handlers and pages are built once, while the id, the caller and the context
 * are made for each request. Failures on the way become responses, so that these carry the
 * request's id as well.
 */
import { randomUUID } from 'node:crypto';
import { requestIdHeader } from '#api/route.ts';
import { CloudError } from '../cloud-error.ts';
import type { CloudPart, PageHandler } from '../cloud-part.ts';
import type { CloudState } from '../cloud-state.ts';
import type { RequestContext } from '../request-context.ts';
import { type Caller, checkAccess, identifyCaller } from './caller.ts';
import { errorResponse } from './error-response.ts';
import { answerRoute, collectHandlers, findRoute } from './json-routes.ts';
import { servicePages } from './services.ts';

/** Finds who answers a request, and lets them. */
export function createRequestAnswerer(state: CloudState, parts: readonly CloudPart[]) {
  const handlers = collectHandlers(parts);
  // Longest start first, so that the most specific page wins: "/a/b/c" goes to "/a/b/" before
  // "/a/". Where two parts have the same start, the later part replaces the earlier.
  const pages = Object.entries<PageHandler>(
    Object.assign(servicePages(parts), ...parts.map((part) => part.pages)),
  ).sort(([one], [other]) => other.length - one.length);

  return async (request: Request, signal: AbortSignal): Promise<Response> => {
    const requestId = randomUUID();
    const { pathname, origin } = new URL(request.url);
    const route = findRoute(pathname);
    // Callers are identified in here rather than before, so that refused credentials reach the
    // catch below and become an error response.
    const respond = async () => {
      const { headers } = request;
      const caller = identifyCaller(headers, state.grants, state.clients);
      const context = createContext(state, caller, { headers, origin, requestId, signal });
      if (route) {
        checkAccess(caller, route.auth, route.scope);
        return answerRoute(route, handlers, request, context);
      }
      const page = pages.find(([start]) => pathname.startsWith(start))?.[1];
      if (!page) throw new CloudError('not_found', 404, { path: pathname });
      return page(request, context);
    };
    const response = await state.faults
      .apply(route?.name ?? pathname, request, signal, respond)
      .catch((error) => (signal.aborted ? hungUp() : errorResponse(error)));
    response.headers.set(requestIdHeader, requestId);
    return response;
  };
}

/** The caller is gone: nobody reads it. */
function hungUp(): Response {
  return new Response(null, { status: 499 });
}

function createContext(
  { store, accounts, channels }: CloudState,
  caller: Caller,
  request: Pick<RequestContext, 'headers' | 'origin' | 'requestId' | 'signal'>,
): RequestContext {
  return {
    // A getter, so that strangers get a context, too, and fail only where a handler reads the
    // user. Spreading the context into another object would already read it.
    get user() {
      if (caller.kind !== 'user') throw new CloudError('missing_credentials', 401);
      return caller.user;
    },
    isSignedIn: caller.kind === 'user',
    team: accounts.team,
    accounts,
    channels,
    store,
    ...request,
  };
}
