/*
 * Answers the JSON routes of the API: finds the route for a path, reads its argument, runs the
 * handler registered under the route's name and writes the result. The style of the route decides
 * where things travel: uploads have their argument in a header and downloads their result, because
 * the body holds the file. Requests that can't be served throw a CloudError, which the caller has
 * to turn into a response.
 */
import { type ApiV2RouteSpec, argumentHeader, resultHeader } from '#api/route.ts';
import { apiV2Routes } from '#api/route-table.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { toHeaderJson, toJson } from './json.ts';
import { checkFields } from './required-fields.ts';

/**
 * With never as the argument, handlers of every argument type fit into one map, at the price of a
 * cast at the call.
 */
type Handler = (argument: never, context: RequestContext) => unknown;

/** The handlers of all parts, by the names of their routes. */
export function collectHandlers(parts: readonly CloudPart[]): ReadonlyMap<string, Handler> {
  // If two parts handle the same route, the later one wins.
  return new Map(parts.flatMap(({ routes = {} }): [string, Handler][] => Object.entries(routes)));
}

const routesByPath = new Map([...apiV2Routes.values()].map((route) => [route.path, route]));

export function findRoute(pathname: string): ApiV2RouteSpec | undefined {
  // "/2/users/get_current_account" is looked up as "users/get_current_account".
  return pathname.startsWith('/2/') ? routesByPath.get(pathname.slice('/2/'.length)) : undefined;
}

export async function answerRoute(
  { name, style, takesArgument }: ApiV2RouteSpec,
  handlers: ReadonlyMap<string, Handler>,
  request: Request,
  context: RequestContext,
): Promise<Response> {
  if (request.method !== 'POST') throw new CloudError('method_not_allowed', 405);
  const handler = handlers.get(name);
  if (!handler) throw new CloudError('not_implemented_here', 501, { route: name });

  const argument = takesArgument ? await readArgument(request, style) : undefined;
  if (argument) checkFields(name, argument);
  // The route table gives both their types; nothing here knows which route it is.
  const result = await handler(argument as never, context);
  if (style !== 'download') return json(toJson(result));
  const { fileBlob, ...fields } = result as { fileBlob?: Blob };
  return new Response(fileBlob, {
    headers: { 'content-type': 'application/octet-stream', [resultHeader]: toHeaderJson(fields) },
  });
}

async function readArgument(request: Request, style: ApiV2RouteSpec['style']): Promise<object> {
  if (style !== 'upload') return parseArgument(await request.text());
  const fields = parseArgument(request.headers.get(argumentHeader) ?? '');
  // The contents come last, so that a field of that name in the header can't replace the body.
  return { ...fields, contents: new Uint8Array(await request.arrayBuffer()) };
}

function parseArgument(text: string): object {
  let argument: unknown;
  try {
    // An empty text and a JSON null both become an empty record, so callers may leave out an
    // argument whose fields are all optional.
    argument = JSON.parse(text || 'null') ?? {};
  } catch {
    throw new CloudError('bad_request', 400, { reason: 'The argument must be JSON' });
  }
  checkArgument(typeof argument === 'object' && argument, 'The argument must be a record');
  return argument;
}

function json(text: string): Response {
  return new Response(text, { headers: { 'content-type': 'application/json' } });
}
