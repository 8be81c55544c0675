import { buildSettings } from '#runtime/build-settings.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { loggable } from '#runtime/logging/loggable.ts';
import { withoutPlaces } from '#runtime/logging/without-places.ts';
import {
  type CaptureDetails,
  type CrashCapture,
  type CrashLevel,
  type CrashReporterClient,
  type CrashScope,
  setCrashReporterClient,
} from './crash-reporter.ts';
import { type IgnorePattern, matchesError } from './ignore-patterns.ts';

export interface CrashReportingOptions {
  /** Address that takes the reports. While it is empty nothing is sent. */
  endpoint?: string;
  /** Errors that are dropped. */
  ignoreErrors?: readonly IgnorePattern[];
}

/** Tells the makers of what this process captures from now on. Called early in each process. */
export function startCrashReporting(options: CrashReportingOptions = {}): void {
  const client = createCrashReportingClient(options);
  client.setTag('vesk_app', 'pelloc');
  setCrashReporterClient(client);
}

/** Further reports are dropped while as many are under way, or a loop of errors would flood us. */
const maxUnderWay = 10;

const timeLimitMs = 10_000;

/** Sends each captured failure as one JSON record. Reports that don't arrive are lost. */
function createCrashReportingClient({
  endpoint = buildSettings.crashReportEndpoint,
  ignoreErrors = [],
}: CrashReportingOptions): CrashReporterClient {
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
      ...describeBuild(),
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
        body: withoutPlaces(JSON.stringify(loggable(report))),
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

function describeBuild(): { release: string; dist: string } {
  const { version = 'unknown', platform = 'unknown' } = getEnvironmentContext() ?? {};
  const release = `pelloc-production@${version}`;
  // A page knows nothing of the processor.
  if (typeof process === 'undefined') return { release, dist: platform };
  const { PLATFORM, VESK_ENTERPRISE } = process.env;
  const system = PLATFORM === 'darwin' ? PLATFORM : process.platform;
  // There is one build for all processors of macOS.
  const processor = system !== 'darwin' && process.arch.includes('arm') ? 'arm64' : 'x86_64';
  return { release, dist: `${system}-${processor}${VESK_ENTERPRISE ? '-enterprise' : ''}` };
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
