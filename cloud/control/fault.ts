import type { RouteName } from '#api/route-table.ts';

/** What goes wrong with a request. */
export type Fault = (
  | { kind: 'delay'; milliseconds: number }
  /** No answer ever comes. */
  | { kind: 'hang' }
  | {
      kind: 'refuse';
      status: number;
      /** The error's name, as in `{error: {".tag"}}`. */
      tag: string;
      /** What the cloud would tell the user. */
      userMessage?: string;
      /** Does first what was asked, so that only the caller believes that it failed. */
      afterStoring?: boolean;
    }
  /** The connection is cut after so many chunks of the answer and a half; 0 unless told. */
  | { kind: 'break'; afterChunks?: number }
) & {
  /** How many requests it happens to; all of them unless told. */
  times?: number;
  /**
   * Only to requests that mention this text: the id of a connection, a conversation or a stack, as the
   * route names it.
   */
  about?: string;
};

/** A route by its name; anything else by its path, such as "/oauth2/token". */
export type FaultTarget = RouteName | `/${string}`;
