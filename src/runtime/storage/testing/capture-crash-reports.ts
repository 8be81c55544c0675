import { setCrashReporterClient } from '#runtime/errors/crash-reporter.ts';

/** The messages of all that this process tells its crash reporter from now on. */
export function captureCrashReports(): string[] {
  const reports: string[] = [];
  const scope = { setTag() {}, setContext() {}, setExtra() {} };
  const capture = {
    captureException: (error: Error) => void reports.push(error.message),
    captureMessage: (message: string) => void reports.push(message),
    setUser() {},
  };
  setCrashReporterClient({
    withScope: (run) => run(scope),
    setTag() {},
    getClient: () => capture,
  });
  return reports;
}
