import type { ConnectRouter } from '@connectrpc/connect';
import type { RouteArgument, RouteName, RouteResult } from '#api/route-table.ts';
import type { RequestContext } from './request-context.ts';
import type { Store } from './store/store.ts';

/** A group of things that the cloud can do. `cloud-parts.ts` lists them all. */
export interface CloudPart {
  /** Runs at each start, before the first request: makes tables and first contents if missing. */
  prepare?(store: Store, options: PrepareOptions): void | Promise<void>;

  /** The last thing that happens, before the store closes. */
  close?(): void;

  /** By the names of the route table. A name without handler is answered "not_implemented_here". */
  routes?: RouteHandlers;

  /** gRPC-web services of the schemas. Their handlers use `requestContextOf`. */
  services?(router: ConnectRouter): void;

  /**
   * Anything else that has an address, such as images, by how its path begins: "/previews/". Serves
   * strangers too, unless it reads `context.user`.
   */
  pages?: Readonly<Record<string, PageHandler>>;
}

export interface PrepareOptions {
  /** How many items the sample workspace should hold at least, for measuring. */
  workspaceItems?: number;
}

export type RouteHandlers = { readonly [Name in RouteName]?: RouteHandler<Name> };

/**
 * Answers what the caller gets, or throws a `CloudError`. Big integers become texts on the way.
 *
 * The argument should have the form that the route table gives, but another program wrote it: check
 * what would do harm otherwise (`checkArgument`).
 */
export type RouteHandler<Name extends RouteName> = (
  argument: Received<RouteArgument<Name>>,
  context: RequestContext,
) => RouteResult<Name> | Promise<RouteResult<Name>>;

/** The body of an upload arrives as bytes, whatever it was sent from. */
type Received<Argument> = Argument extends { contents: Blob | BufferSource | string }
  ? Omit<Argument, 'contents'> & { contents: Uint8Array<ArrayBuffer> }
  : Argument;

export type PageHandler = (
  request: Request,
  context: RequestContext,
) => Response | Promise<Response>;
