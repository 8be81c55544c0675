import type { ConsolaReporter } from 'consola/core';
import { isRecord } from '#mesh/is-record.ts';
import { isSerializable } from '#mesh/serializable.ts';
import { writeToConsole } from './console-reporter.ts';
import { formatLogArgs } from './format-log-args.ts';
import type { LogRecord } from './log-record.ts';

/** Sends every line to the logging service, which decides what becomes of it. */
export function logServiceReporter(send: (record: LogRecord) => void): ConsolaReporter {
  return {
    log(line) {
      const remote = takeRemoteMarker(line.args);
      // One such line would keep the whole batch from being sent.
      if (!isSerializable(line)) {
        writeToConsole('warn', 'attempting to log non-transferrable data, dropping!');
        return;
      }
      const { message, extra } = formatLogArgs(line.args);
      const { date, type: level, tag: label } = line;
      send({
        ...(message !== undefined && { message }),
        extra,
        date,
        level,
        label,
        ...(remote !== undefined && { remote }),
      });
    },
  };
}

/** Takes away what `…Local` and `…RemoteNoPii` have put first, so that no other reporter sees it. */
function takeRemoteMarker(args: unknown[]): boolean | undefined {
  const [first] = args;
  if (!isRecord(first) || !isRecord(first.__tesselLogMeta)) return undefined;
  args.shift();
  return first.__tesselLogMeta.remote === true;
}
