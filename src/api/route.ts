import type { Reader } from './readers/fields.ts';

/** Whose credentials a route accepts. Two spellings of "either" exist on the server; both are kept. */
export type RouteAuth = 'user' | 'team' | 'app' | 'app, user' | 'app,user' | 'noauth';

export type RouteHost = 'api' | 'content';

/**
 * How argument and result travel. "rpc" posts JSON and answers JSON. With "upload" the field
 * `contents` is the body as it is, with "download" the answer's body becomes the field `fileBlob`;
 * the other fields then stand in a header, as JSON with every character beyond ASCII escaped.
 */
export type RouteStyle = 'rpc' | 'upload' | 'download';

export const argumentHeader = 'x-havlund-argument';
export const resultHeader = 'x-havlund-result';
/** Header of every answer by which the request is found in the cloud's logs. */
export const requestIdHeader = 'x-havlund-request-id';

/** All that is fixed about a route of the cloud, whoever calls it. */
export interface ApiV2RouteSpec {
  /** How callers name the route: its path in camel case. */
  readonly name: string;
  /** What follows "/2/" in the address. */
  readonly path: string;
  /** Routes without an argument are sent null, whatever the caller gives. */
  readonly takesArgument: boolean;
  readonly auth: RouteAuth;
  readonly host: RouteHost;
  readonly style: RouteStyle;
  /** What the user's token must allow. Only the cloud checks it. */
  readonly scope?: string;
  /**
   * Leaves out of an answer what isn't as its type says: pages show it, and one wrong field would take
   * all of a page along. Without it, callers check the fields that they need.
   */
  readonly read?: Reader<object>;
}

/** A row as the files of `routes/` write it: the path is its key, the name follows from the path. */
export interface RouteRow<Argument, Result> extends Omit<ApiV2RouteSpec, 'name' | 'path'> {
  /** For the compiler only: never set. */
  readonly types?: { argument: Argument; result: Result };
}

type Access = Pick<ApiV2RouteSpec, 'auth' | 'scope'> &
  Partial<Pick<ApiV2RouteSpec, 'host' | 'style'>>;

/** Fields that nobody here has named yet: whoever calls the route first gives it types. */
export type UnknownRecord = Record<string, unknown>;

/** A server may leave any field out of its answer, so callers check those that they need. */
type Answer<Result> = Result extends readonly unknown[] ? Result : Partial<Result>;

export function route<Argument = UnknownRecord, Result = UnknownRecord>(
  access: Access,
  read?: Reader<Answer<Result> & object>,
): RouteRow<Argument, Answer<Result>> {
  return { host: 'api', style: 'rpc', ...access, takesArgument: true, ...(read && { read }) };
}

export function routeWithoutArgument<Result = UnknownRecord>(
  access: Access,
  read?: Reader<Answer<Result> & object>,
): RouteRow<undefined, Answer<Result>> {
  return { ...route<undefined, Result>(access, read), takesArgument: false };
}

export type RouteNameOf<Path extends string> = Path extends `${infer Head}/${infer Rest}`
  ? `${RouteNameOf<Head>}${Capitalize<RouteNameOf<Rest>>}`
  : Path extends `${infer Head}_${infer Rest}`
    ? `${Head}${Capitalize<RouteNameOf<Rest>>}`
    : Path;

/** "comments2/logged_out/list_comments" is called `comments2LoggedOutListComments`. */
export function routeNameOf<Path extends string>(path: Path): RouteNameOf<Path>;
export function routeNameOf(path: string): string {
  return path.replace(/[/_](.)/g, (_, first: string) => first.toUpperCase());
}
