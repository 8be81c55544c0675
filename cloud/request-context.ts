import { type ContextKey, createContextKey, type HandlerContext } from '@connectrpc/connect';
import type { Accounts } from './accounts.ts';
import type { Channels } from './notifications/channels.ts';
import type { CloudTeam, CloudUser } from './sample-team.ts';
import type { Store } from './store/store.ts';

/** What a handler may know and use while it answers one request. */
export interface RequestContext {
  /**
   * Who asks. Reading it refuses the request when nobody is signed in, so whoever also serves
   * strangers looks at `isSignedIn` first.
   */
  readonly user: CloudUser;
  readonly team: CloudTeam;
  readonly isSignedIn: boolean;

  readonly accounts: Accounts;
  readonly store: Store;
  /** Tell those who follow a channel that something behind it changed. */
  readonly channels: Channels;

  /** Where this cloud is, for addresses in answers: "http://127.0.0.1:4000". */
  readonly origin: string;
  readonly headers: Headers;
  readonly requestId: string;
  /** The caller hung up, or the cloud is closing. Long work and streams end with it. */
  readonly signal: AbortSignal;
}

/** For handlers of gRPC services, which get the framework's own context. */
export function requestContextOf({ values }: HandlerContext): RequestContext {
  const context = values.get(requestContextKey);
  if (!context) throw new Error('The call came past the server that makes its context');
  return context;
}

export const requestContextKey: ContextKey<RequestContext | undefined> = createContextKey<
  RequestContext | undefined
>(undefined);
