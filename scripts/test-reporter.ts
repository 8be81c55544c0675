import { appendFileSync } from 'node:fs';
import { relative } from 'node:path';
import type { Reporter, TestModule, TestRunEndReason, TestSpecification } from 'vitest/node';

/** One line of the record of a test run. */
export type TestEvent =
  | { type: 'module started'; module: string; file: string }
  | { type: 'module ended'; module: string; file: string; errors: number; tests: TestOutcome[] }
  /** `file` is the test file that the error came from, if that is known. */
  | { type: 'stray error'; message: string; file: string | undefined }
  | { type: 'run ended'; reason: TestRunEndReason };

export interface TestOutcome {
  name: string;
  state: 'passed' | 'failed' | 'skipped';
}

/** From the last result to the end of the test runner, in ms. */
const closingLimit = 20_000;

/**
 * Writes down what happens in a test run while it happens, into the file that VESK_TEST_RECORD
 * names: the results of the tests that ended stay known if the run is cut short.
 */
export default class TestReporter implements Reporter {
  /** All at once: when a browser fails, the files that it still had never begin. */
  onTestRunStart(specifications: readonly TestSpecification[]) {
    for (const specification of specifications) {
      const file = fileOf(specification.moduleId);
      record({ type: 'module started', module: nameOf(specification), file });
    }
  }

  onTestModuleEnd(testModule: TestModule) {
    const tests = [...testModule.children.allTests()].map((test): TestOutcome => {
      const { state } = test.result();
      // One that never got its turn did not pass.
      return { name: test.fullName, state: state === 'pending' ? 'failed' : state };
    });
    const suites = [...testModule.children.allSuites()];
    const errors = [testModule, ...suites].flatMap((suite) => suite.errors()).length;
    const file = fileOf(testModule.moduleId);
    record({ type: 'module ended', module: nameOf(testModule), file, errors, tests });
  }

  onTestRunEnd(
    _modules: readonly TestModule[],
    errors: Parameters<NonNullable<Reporter['onTestRunEnd']>>[1],
    reason: TestRunEndReason,
  ) {
    for (const error of errors) {
      const unopened = /^Failed to run the test (.+?)\.?$/.exec(error.message)?.[1];
      const path: unknown = error.VITEST_TEST_PATH ?? unopened;
      const file = typeof path === 'string' ? fileOf(path) : undefined;
      record({ type: 'stray error', message: error.message, file });
    }
    record({ type: 'run ended', reason });
    // A program that a test left running can hold this process up for ever.
    setTimeout(() => process.exit(), closingLimit).unref();
  }
}

function record(event: TestEvent) {
  const file = process.env.VESK_TEST_RECORD;
  if (file) appendFileSync(file, `${JSON.stringify(event)}\n`);
}

function nameOf({ project, moduleId }: TestModule | TestSpecification) {
  return `${project.name} ${fileOf(moduleId)}`;
}

function fileOf(path: string) {
  return relative(process.cwd(), path).replaceAll('\\', '/');
}
