import type { CrashCapture, CrashReporterClient, CrashScope } from './crash-reporter.ts';

export interface WaitingCrashReporter extends CrashReporterClient {
  /** Tells another client all that was captured and set until now, in its order. */
  handOver(to: CrashReporterClient): void;
}

type Step = (to: CrashReporterClient) => void;

/** Later ones are dropped: a loop of errors must not fill the memory. */
const maxSteps = 50;

/** Keeps what is captured until the client that sends it has been loaded. */
export function createWaitingCrashReporter(): WaitingCrashReporter {
  const steps: Step[] = [];
  let scopes: readonly ((scope: CrashScope) => void)[] = [];
  const keep = (step: Step) => {
    if (steps.length < maxSteps) steps.push(step);
  };
  /** With what the open scopes hold at this moment. */
  const keepCapture = (capture: (to: CrashCapture) => void) => {
    const settings = scopes;
    keep((to) =>
      to.withScope((scope) => {
        for (const apply of settings) apply(scope);
        const client = to.getClient();
        if (client) capture(client);
      }),
    );
  };
  const client: CrashCapture = {
    captureException: (...captured) => keepCapture((to) => to.captureException(...captured)),
    captureMessage: (...captured) => keepCapture((to) => to.captureMessage(...captured)),
    setUser: (user) => keep((to) => to.getClient()?.setUser(user)),
  };
  const add = (apply: (scope: CrashScope) => void) => {
    scopes = [...scopes, apply];
  };
  return {
    withScope(run) {
      const outer = scopes;
      try {
        return run({
          setTag: (...tag) => add((scope) => scope.setTag(...tag)),
          setContext: (...context) => add((scope) => scope.setContext(...context)),
          setExtra: (...extra) => add((scope) => scope.setExtra(...extra)),
        });
      } finally {
        scopes = outer;
      }
    },
    setTag: (...tag) => keep((to) => to.setTag(...tag)),
    getClient: () => client,
    handOver(to) {
      for (const step of steps.splice(0)) step(to);
    },
  };
}
