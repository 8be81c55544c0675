import { type ConsolaInstance, type ConsolaReporter, createConsola } from 'consola/core';
import { writeToConsole } from './console-reporter.ts';
import { type LogType, logLevels } from './log-levels.ts';

/** Returns at once. The line is written when the logging service has started. */
export type LogMethod = (...args: unknown[]) => void;

/**
 * Lines of `…Local` methods stay on this machine. Those of `…RemoteNoPii` may also go to the cloud:
 * no names, addresses, queries, file names or contents in them. All wait for the logging service,
 * which starts late.
 */
export interface TaggedLogger
  extends Readonly<Record<LogType | `${LogType}Local` | `${LogType}RemoteNoPii`, LogMethod>> {
  readonly level: number;
  setReporters(reporters: ConsolaReporter[]): unknown;
}

/** What answers at once; every other method waits until lines can be delivered. */
const METHOD_EXCEPTIONS = ['setReporters'];

/** One list for all loggers: those that exist already get the reporters of later on. */
const reporters: ConsolaReporter[] = [];
/** What was logged before there were reporters, in its order. */
let waiting: (() => void)[] | undefined = [];
// With its throttle the library would leave out lines that repeat.
const root = createConsola({ level: logLevels.verbose, throttle: 0 });

/** A logger for one module or subject, which its lines name as their label. */
export function tagged(tag: string): TaggedLogger;
export function tagged(tag: string): unknown {
  const logger = root.withTag(tag);
  logger.setReporters(reporters);
  return new Proxy(logger, { get: getMember });
}

/** Delivers the lines that wait, in their order, and all that follow. */
export function startReporting(to: readonly ConsolaReporter[]): void {
  reporters.splice(0, reporters.length, ...to.map(unfailing));
  const early = waiting ?? [];
  waiting = undefined;
  for (const write of early) write();
}

/** Nobody waits for a log call, so nobody would handle its failure. */
function unfailing(reporter: ConsolaReporter): ConsolaReporter {
  return {
    log(line, context) {
      try {
        reporter.log(line, context);
      } catch (error) {
        writeToConsole('warn', 'Failed to log a line', error);
      }
    },
  };
}

function getMember(logger: ConsolaInstance, name: string | symbol): unknown {
  const isPassedOn = typeof name === 'symbol' || METHOD_EXCEPTIONS.includes(name);
  if (isPassedOn) return Reflect.get(logger, name);
  const [, baseName = name, suffix] = /^(.+?)(Local|RemoteNoPii)$/.exec(name) ?? [];
  const member: unknown = Reflect.get(logger, baseName);
  if (typeof member !== 'function') return member;
  // The plain methods would take a record with a message for one of the library's own lines.
  const method: unknown = Reflect.get(member, 'raw') ?? member;
  const marker = suffix ? [{ __tesselLogMeta: { remote: suffix === 'RemoteNoPii' } }] : [];
  if (typeof method !== 'function') return member;
  return (...args: unknown[]) => {
    const write = () => void method.apply(logger, [...marker, ...args]);
    // At once, if possible: the process may end with the next step.
    if (waiting) waiting.push(write);
    else write();
  };
}
