import { loggable } from '#runtime/logging/loggable.ts';
import type {
  CaptureDetails,
  CrashCapture,
  CrashLevel,
  CrashReporterClient,
  CrashScope,
} from './crash-reporter.ts';
import { type IgnorePattern, matchesError } from './ignore-patterns.ts';

export interface CrashReportingOptions {
  /** Address that takes the reports. While it is empty nothing is sent. */
  endpoint: string;
  /** Name and version of what runs, such as "pelloc-production@1.2.0". */
  release: string;
  /** The build for one system and processor, such as "darwin-x86_64". */
  dist: string;
  /** Errors that are dropped. */
  ignoreErrors?: readonly IgnorePattern[];
}

/** Further reports are dropped while as many are under way, or a loop of errors would flood us. */
const maxUnderWay = 10;

const timeLimitMs = 10_000;

/** Sends each captured failure as one JSON record. Reports that don't arrive are lost. */
export function createCrashReportingClient(options: CrashReportingOptions): CrashReporterClient {
  const { endpoint, release, dist, ignoreErrors = [] } = options;
  const outermost = newScope();
  let current = outermost;
  let user: Parameters<CrashCapture['setUser']>[0];
  let underWay = 0;

  const capture = async (
    what: { message: string } | { error: Error },
    level: CrashLevel,
    { tags, extra }: CaptureDetails = {},
  ) => {
    if (!endpoint || underWay >= maxUnderWay) return;
    const report = {
      ...what,
      level,
      release,
      dist,
      timestamp: Date.now(),
      user,
      tags: { ...current.tags, ...tags },
      contexts: current.contexts,
      extra: { ...current.extra, ...extra },
    };
    underWay += 1;
    try {
      const response = await fetch(endpoint, {
        method: 'POST',
        headers: { 'content-type': 'application/json' },
        body: JSON.stringify(loggable(report)),
        signal: AbortSignal.timeout(timeLimitMs),
      });
      await response.body?.cancel();
    } catch {
      // Whoever can't reach us has other worries, and reporting this would never end.
    } finally {
      underWay -= 1;
    }
  };
  const client: CrashCapture = {
    captureException(error, details) {
      if (!matchesError(ignoreErrors, error)) void capture({ error }, 'error', details);
    },
    captureMessage(message, level = 'info', details) {
      void capture({ message }, level, details);
    },
    setUser(newUser) {
      user = newUser;
    },
  };
  return {
    withScope(run) {
      const outer = current;
      current = newScope(outer);
      try {
        return run(current);
      } finally {
        current = outer;
      }
    },
    setTag: outermost.setTag,
    getClient: () => client,
  };
}

interface ScopeData extends CrashScope {
  readonly tags: Record<string, unknown>;
  readonly contexts: Record<string, unknown>;
  readonly extra: Record<string, unknown>;
}

function newScope(outer?: ScopeData): ScopeData {
  const tags = { ...outer?.tags };
  const contexts = { ...outer?.contexts };
  const extra = { ...outer?.extra };
  return {
    tags,
    contexts,
    extra,
    setTag(key, value) {
      tags[key] = value;
    },
    setContext(name, context) {
      contexts[name] = context;
    },
    setExtra(name, value) {
      extra[name] = value;
    },
  };
}
