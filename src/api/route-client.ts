import { ApiResponseError } from './api-response-error.ts';
import { cloudHosts } from './cloud-hosts.ts';
import { toHeaderJson, toJson } from './json-argument.ts';
import { answerLimits, limitAnswer } from './limited-answer.ts';
import {
  argumentHeader,
  type RouteAuth,
  type RouteHost,
  type RouteStyle,
  resultHeader,
} from './route.ts';
import {
  apiV2Routes,
  type RouteArgument,
  type RouteName,
  type RouteResult,
} from './route-table.ts';

export interface RouteClientParameters {
  /** The signed-in user's token. Only goes to routes that act for a user. */
  accessToken?: string;
  clientId: string;
  /** Set, if only to "", where the application asks in its own name. */
  clientSecret?: string;
  /** Where the cloud is, if not where the build says; see `cloudHosts`. */
  domain?: string;
  customHeaders?: Readonly<Record<string, string | number>>;
  /** Folder in which the paths of file routes start: JSON text of a tagged "namespace_id". */
  pathRoot?: string;
  /** Ends this client's requests, also those under way. */
  signal?: AbortSignal;
  /** Wrap it with `timedFetch` to limit the wait for an answer. */
  fetch?: typeof fetch;
}

export interface RouteResponse<Result> {
  result: Result;
  headers: Headers;
}

/**
 * Calls routes of the cloud. Holds nothing but its parameters, so make a new one when the user's
 * token may have changed.
 */
export class RouteClient {
  readonly #parameters: RouteClientParameters;

  constructor(parameters: RouteClientParameters) {
    this.#parameters = parameters;
  }

  /** Fails with an `ApiResponseError` when the cloud refuses, otherwise with what `fetch` says. */
  async callRoute<Name extends RouteName>(
    name: Name,
    argument?: RouteArgument<Name>,
  ): Promise<RouteResponse<RouteResult<Name>>> {
    const route = apiV2Routes.get(name);
    if (!route) throw new Error(`The cloud has no route named ${name}`);
    const { path, takesArgument, auth, host, style, read } = route;
    const sent = takesArgument ? argument : null;
    const response = await this.request<RouteResult<Name>>(path, sent, auth, host, style);
    if (!read) return response;
    const result = read(response.result);
    if (!result) throw new TypeError(`${path} answered no record`);
    // The reader of a route gives its result, without what is wrong in it.
    return { ...response, result: result as RouteResult<Name> };
  }

  async request<Result>(
    path: string,
    argument: unknown,
    auth: RouteAuth,
    host: RouteHost,
    style: RouteStyle,
  ): Promise<RouteResponse<Result>> {
    const { domain, signal, fetch: send = fetch } = this.#parameters;
    const { body, headers } = encodeRequest(argument, style);
    for (const [name, value] of this.#headers(auth)) headers.set(name, value);
    const url = `${cloudHosts(domain)[host]}/2/${path}`;
    const response = await send(url, { method: 'POST', headers, body, signal });
    if (!response.ok) throw await ApiResponseError.from(path, response);
    const result = await decodeResponse(path, response, style);
    return { result: result as Result, headers: response.headers };
  }

  #headers(auth: RouteAuth): Headers {
    const { accessToken, clientId, clientSecret, customHeaders = {}, pathRoot } = this.#parameters;
    const headers = new Headers();
    for (const [name, value] of Object.entries(customHeaders)) headers.set(name, String(value));
    if (pathRoot) headers.set('Havlund-API-Path-Root', pathRoot);
    if (accessToken && auth !== 'app' && auth !== 'noauth') {
      headers.set('Authorization', `Bearer ${accessToken}`);
    } else if (clientSecret !== undefined) {
      const credentials = [clientId, clientSecret].map(encodeURIComponent).join(':');
      headers.set('Authorization', `Basic ${btoa(credentials)}`);
    }
    return headers;
  }
}

function encodeRequest(argument: unknown, style: RouteStyle): { body: BodyInit; headers: Headers } {
  if (style !== 'upload') {
    const headers = new Headers({ 'Content-Type': 'application/json' });
    return { body: toJson(argument), headers };
  }
  const { contents, ...fields } = (argument ?? {}) as { contents?: BodyInit };
  // Sent without, the upload would empty the user's file.
  if (contents === undefined || contents === null) throw new TypeError('Nothing to upload');
  const headers = new Headers({
    'Content-Type': 'application/octet-stream',
    [argumentHeader]: toHeaderJson(fields),
  });
  return { body: contents, headers };
}

async function decodeResponse(
  path: string,
  response: Response,
  style: RouteStyle,
): Promise<unknown> {
  if (style === 'download') {
    const fields = parseRecord(path, response.headers.get(resultHeader));
    return { ...fields, fileBlob: await limitAnswer(response, answerLimits.file).blob() };
  }
  return parseRecord(path, await limitAnswer(response, answerLimits.record).text());
}

/** Routes that have nothing to tell answer null or nothing: an empty record for callers. */
function parseRecord(path: string, text: string | null): object {
  let result: unknown;
  try {
    result = JSON.parse(text || 'null') ?? {};
  } catch (cause) {
    throw new Error(`${path} answered something other than JSON`, { cause });
  }
  if (typeof result === 'object' && result) return result;
  throw new Error(`${path} answered no record`);
}
