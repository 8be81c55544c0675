import { type ChildProcess, spawn } from 'node:child_process';
import { createInterface } from 'node:readline';
import type { Readable, Writable } from 'node:stream';
import { Subject } from 'rxjs';
import type { BrowserCommands, BrowserEvents } from './protocol.ts';

/** A running browser, driven through a pipe: it ends when this process does. */
export interface BrowserProcess {
  readonly processId: number;
  /** For other programs that are to find it. */
  readonly env: NodeJS.ProcessEnv;
  /** Fails when the browser refuses or ends before it answers. */
  send<Method extends keyof BrowserCommands>(
    method: Method,
    params: Parameters<BrowserCommands[Method]>[0],
    sessionId?: string,
  ): Promise<ReturnType<BrowserCommands[Method]>>;
  /** Calls back with the events of one page, or with those of the whole browser. Returns its end. */
  on<Event extends keyof BrowserEvents>(
    event: Event,
    listener: (params: BrowserEvents[Event]) => void,
    sessionId?: string,
  ): () => void;
  /** Lines that the browser writes about its troubles. */
  readonly errors$: Subject<string>;
  /** Resolves when the process has ended, however that came. */
  readonly ended: Promise<BrowserEnd>;
  /** Ends the browser in order, so that it stores what it has, and by force if that takes long. */
  close(): Promise<void>;
}

export interface BrowserEnd {
  exitCode: number | null;
  signal: NodeJS.Signals | null;
  /** What it wrote last before it ended, for people. */
  lastWords: string;
}

/** How long the browser may take to write its stores when it is closed. */
const closingTimeMs = 5_000;
/** How long we wait for what an ended browser wrote. */
const lastWordsTimeMs = 100;

/** Starts the browser and resolves once it answers. */
export async function startBrowser(
  program: string,
  args: readonly string[],
  env: NodeJS.ProcessEnv,
): Promise<BrowserProcess> {
  const child = spawn(program, args, {
    env,
    stdio: ['ignore', 'ignore', 'pipe', 'pipe', 'pipe'],
  });
  const browser = connect(child, env);
  await browser.send('Browser.getVersion', {}).catch(async () => {
    const { exitCode, signal, lastWords } = await browser.ended;
    throw new Error(`The browser ${program} ended with ${exitCode ?? signal}. ${lastWords}`.trim());
  });
  return browser;
}

function connect(child: ChildProcess, env: NodeJS.ProcessEnv): BrowserProcess {
  const [, , errors, input, output] = child.stdio as [null, null, Readable, Writable, Readable];
  const waiting = new Map<number, { resolve: (result: never) => void; reject: Reject }>();
  const listeners = new Map<string, Set<(params: never) => void>>();
  const errors$ = new Subject<string>();
  const lastLines: string[] = [];
  createInterface({ input: errors }).on('line', (line) => {
    errors$.next(line);
    lastLines.push(line);
    if (lastLines.length > 3) lastLines.shift();
  });
  let lastId = 0;

  const ended = new Promise<BrowserEnd>((resolve) => {
    const end = (exitCode: number | null, signal: NodeJS.Signals | null, reason?: Error) => {
      resolve({ exitCode, signal, lastWords: reason?.message ?? lastLines.join('\n') });
      for (const { reject } of waiting.values()) reject(new Error('The browser has ended'));
      waiting.clear();
    };
    child.once('close', end);
    // Helpers of a killed browser may keep its outputs open for a while.
    child.once('exit', (...how) => setTimeout(end, lastWordsTimeMs, ...how).unref());
    child.once('error', (error) => end(null, null, error));
  });

  // Broken pipes: `ended` tells.
  input.on('error', () => undefined);
  output.on('error', () => undefined);

  readMessages(output, (message) => {
    if (message.id === undefined) {
      const key = listenerKey(message.method, message.sessionId);
      for (const listener of [...(listeners.get(key) ?? [])]) listener(message.params);
      return;
    }
    const request = waiting.get(message.id);
    waiting.delete(message.id);
    if (message.error) request?.reject(new Error(message.error.message));
    else request?.resolve(message.result);
  });

  const browser: BrowserProcess = {
    processId: child.pid ?? 0,
    env,
    errors$,
    ended,
    send(method, params, sessionId) {
      lastId += 1;
      const id = lastId;
      return new Promise((resolve, reject) => {
        if (child.exitCode !== null || child.signalCode !== null || child.pid === undefined) {
          reject(new Error('The browser has ended'));
          return;
        }
        const fail: Reject = (error) => reject(new Error(`${method}: ${error.message}`));
        waiting.set(id, { resolve, reject: fail });
        input.write(`${JSON.stringify({ id, method, params, sessionId })}\0`);
      });
    },
    on(event, listener, sessionId) {
      const key = listenerKey(event, sessionId);
      const entries = listeners.get(key) ?? new Set();
      listeners.set(key, entries.add(listener));
      return () => {
        entries.delete(listener);
        if (entries.size === 0 && listeners.get(key) === entries) listeners.delete(key);
      };
    },
    async close() {
      // The browser ends without answering.
      browser.send('Browser.close', {}).catch(() => undefined);
      const force = setTimeout(() => child.kill('SIGKILL'), closingTimeMs);
      await ended;
      clearTimeout(force);
    },
  };
  return browser;
}

type Reject = (error: Error) => void;

interface Message {
  id?: number;
  method: string;
  sessionId?: string;
  params: never;
  result: never;
  error?: { message: string };
}

const listenerKey = (event: string, sessionId = '') => `${event} ${sessionId}`;

/** Messages are JSON texts, each ended by a zero byte. */
function readMessages(output: Readable, receive: (message: Message) => void) {
  let parts: Buffer[] = [];
  output.on('data', (chunk: Buffer) => {
    let rest = chunk;
    for (let end = rest.indexOf(0); end >= 0; end = rest.indexOf(0)) {
      parts.push(rest.subarray(0, end));
      const text = Buffer.concat(parts).toString();
      parts = [];
      rest = rest.subarray(end + 1);
      receive(JSON.parse(text));
    }
    if (rest.length > 0) parts.push(rest);
  });
}
