import { identity, Observable, Subject, type Subscriber, type Subscription, tap } from 'rxjs';
import type { Connection } from './connections.ts';
import { unwrap, type WrappedError, wrap } from './errors.ts';
import { isRecord } from './is-record.ts';

/**
 * How calls travel over a connection. The caller sends a request and "subscribe", right after each
 * other; values come back until "complete" or "error". "unsubscribe" ends every call, also after
 * its last value. All frames carry the id of their call. Peers outside this application speak this
 * too, so the texts and fields are fixed.
 */
export interface ApiRequestMessage {
  type: 'request';
  /** Names that lead from the service to its method. */
  method: readonly string[];
  /** Absent arguments travel as null, because not every transport knows them. */
  args: readonly unknown[];
  id: string;
  /** Positions of the absent arguments. */
  undefinedIndices?: readonly number[];
}

export interface SubstreamMessage {
  type: 'stream';
  id: string;
  payload: StreamNotification;
}

export type StreamNotification =
  | { type: 'subscribe' | 'unsubscribe' | 'complete' }
  | { type: 'next'; payload: unknown }
  | { type: 'error'; payload: WrappedError };

export const unsendableArguments = 'Attempting to call across IPC with non-serializable data!';

/** One call's share of a connection. */
export interface Substream {
  send(notification: StreamNotification): void;
  readonly notifications$: Observable<StreamNotification>;
}

/** A connection as the calls on it use it. */
export class CallChannel {
  readonly peer: string;
  readonly requests$ = new Subject<ApiRequestMessage>();
  private readonly connection: Connection;
  private readonly calls = new Map<string, Subscriber<StreamNotification>>();
  private failure: { error: unknown } | undefined;

  constructor(connection: Connection) {
    this.connection = connection;
    this.peer = connection.peer;
    connection.frames$.subscribe({
      next: (frame) => this.receive(frame),
      error: (error: unknown) => {
        this.failure = { error };
        for (const call of [...this.calls.values()]) call.error(error);
      },
    });
  }

  /** False once the process at the other end has left. */
  get isOpen(): boolean {
    return !this.failure;
  }

  request(request: ApiRequestMessage): Observable<unknown> {
    return new Observable((subscriber) => {
      try {
        this.connection.send(request);
      } catch (cause) {
        // This process could copy it, but not every way leads through memory.
        throw new Error(unsendableArguments, { cause });
      }
      return receive(this.substream(request.id)).subscribe(subscriber);
    });
  }

  substream(id: string): Substream {
    return {
      send: (payload) => this.connection.send({ type: 'stream', id, payload }),
      notifications$: new Observable((subscriber) => {
        if (this.failure) return subscriber.error(this.failure.error);
        this.calls.set(id, subscriber);
        return () => this.calls.delete(id);
      }),
    };
  }

  private receive(frame: unknown): void {
    if (isStreamFrame(frame)) this.calls.get(frame.id)?.next(frame.payload);
    else if (isRequest(frame)) this.requests$.next(frame);
  }
}

/** The caller's end of a call: what the other end answers. */
export function receive({ send, notifications$ }: Substream): Observable<unknown> {
  return new Observable((subscriber) => {
    subscriber.add(
      notifications$.subscribe({
        next(notification) {
          if (notification.type === 'next') subscriber.next(notification.payload);
          else if (notification.type === 'complete') subscriber.complete();
          else if (notification.type === 'error') subscriber.error(unwrap(notification.payload));
        },
        error: (error) => subscriber.error(error),
      }),
    );
    // Posting takes longer than all the rest of a call, so the caller gets its answer first.
    subscriber.add(() => queueMicrotask(() => send({ type: 'unsubscribe' })));
    send({ type: 'subscribe' });
  });
}

/**
 * The service's end of a call: runs `results$` once the caller subscribes and sends what it gives.
 * `watch` may look on; it also sees the failure of values that can't be copied.
 */
export function send(
  call: Substream,
  results$: Observable<unknown>,
  watch: (results$: Observable<unknown>) => Observable<unknown> = identity,
): void {
  // Posting a value copies it, so it needs no test of its own.
  const sent$ = watch(results$.pipe(tap((payload) => sendCopy(call, { type: 'next', payload }))));
  let running: Subscription | undefined;
  const caller = call.notifications$.subscribe({
    next({ type }) {
      if (type === 'unsubscribe') caller.unsubscribe();
      if (type !== 'subscribe' || running) return;
      running = sent$.subscribe({
        error(error) {
          sendFailure(call, error);
          caller.unsubscribe();
        },
        complete() {
          call.send({ type: 'complete' });
          caller.unsubscribe();
        },
      });
    },
    error: () => {}, // The caller has left, which ends its calls below.
  });
  caller.add(() => running?.unsubscribe());
}

function sendCopy({ send }: Substream, notification: StreamNotification): void {
  try {
    send(notification);
  } catch (cause) {
    throw new Error('Attempting to send non-serializable data over IPC', { cause });
  }
}

function sendFailure(call: Substream, thrown: unknown): void {
  try {
    sendCopy(call, { type: 'error', payload: wrap(thrown) });
  } catch (error) {
    call.send({ type: 'error', payload: wrap(error) });
  }
}

/** Absent arguments become null, with a note of their positions. */
export function encodeRequestArgs(
  args: readonly unknown[],
): Pick<ApiRequestMessage, 'args' | 'undefinedIndices'> {
  const undefinedIndices = [...args.keys()].filter((position) => args[position] === undefined);
  if (undefinedIndices.length === 0) return { args };
  return { args: Array.from(args, (argument) => argument ?? null), undefinedIndices };
}

export function restoreUndefinedArgs(
  args: readonly unknown[],
  undefinedIndices: readonly number[] = [],
): readonly unknown[] {
  if (undefinedIndices.length === 0) return args;
  return args.map((argument, position) =>
    undefinedIndices.includes(position) ? undefined : argument,
  );
}

function isRequest(frame: unknown): frame is ApiRequestMessage {
  return (
    isRecord(frame) &&
    frame.type === 'request' &&
    typeof frame.id === 'string' &&
    Array.isArray(frame.method) &&
    frame.method.every((name) => typeof name === 'string') &&
    Array.isArray(frame.args) &&
    (frame.undefinedIndices == null || Array.isArray(frame.undefinedIndices))
  );
}

function isStreamFrame(frame: unknown): frame is SubstreamMessage {
  return (
    isRecord(frame) &&
    frame.type === 'stream' &&
    typeof frame.id === 'string' &&
    isRecord(frame.payload) &&
    (frame.payload.type !== 'error' || isRecord(frame.payload.payload))
  );
}
