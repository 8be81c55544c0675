import type { TestEvent, TestOutcome } from './test-reporter.ts';

interface ModuleOutcome {
  file: string;
  tests: readonly TestOutcome[];
  /** The file failed outside its tests: while loading, in a hook, by an error that nobody caught. */
  isBroken: boolean;
}

/** What came of the tests, over one run and the repetitions of what failed in it. */
export class TestLedger {
  readonly #modules = new Map<string, ModuleOutcome>();
  readonly #everFailed = new Set<string>();
  /** Failures of the last run that belong to no test file. */
  #strayErrors: string[] = [];

  /** What ran at the same time, in one or more parts. */
  addRun(...parts: readonly (readonly TestEvent[])[]): void {
    this.#strayErrors = [];
    for (const part of parts) this.#addPart(part);
    for (const failure of this.failures) this.#everFailed.add(failure);
  }

  #addPart(events: readonly TestEvent[]): void {
    for (const event of events) {
      if (event.type === 'module started') {
        // Stands until it ends.
        this.#modules.set(event.module, { file: event.file, tests: [], isBroken: true });
      } else if (event.type === 'module ended') {
        const { module, file, tests, errors } = event;
        this.#modules.set(module, { file, tests, isBroken: errors > 0 });
      } else if (event.type === 'stray error') {
        const culprits = [...this.#modules.values()].filter(({ file }) => file === event.file);
        for (const culprit of culprits) culprit.isBroken = true;
        if (culprits.length === 0) this.#strayErrors.push(event.message);
      }
    }
    const end = events.find((event) => event.type === 'run ended');
    if (!end) this.#strayErrors.push('The test run ended before its time');
    // The runner knows of a failure that has no name here.
    else if (end.reason !== 'passed' && !this.#hasFailures(events)) {
      this.#strayErrors.push(`The test run ended as ${end.reason}`);
    }
  }

  #hasFailures(part: readonly TestEvent[]): boolean {
    const own = new Map(
      part.flatMap((event) => {
        const outcome = event.type === 'module started' && this.#modules.get(event.module);
        return outcome ? [[event.module, outcome]] : [];
      }),
    );
    return this.#strayErrors.length > 0 || failuresOf(own).length > 0;
  }

  /** Undefined when it isn't known where a failure came from. */
  get failedFiles(): readonly string[] | undefined {
    if (this.#strayErrors.length > 0) return undefined;
    const failed = [...this.#modules.values()].filter(
      ({ tests, isBroken }) => isBroken || tests.some(({ state }) => state === 'failed'),
    );
    return [...new Set(failed.map(({ file }) => file))];
  }

  get failures(): readonly string[] {
    return [...failuresOf(this.#modules), ...this.#strayErrors];
  }

  /** What failed at first and passed when it ran again. */
  get unsteady(): readonly string[] {
    const failures = new Set(this.failures);
    return [...this.#everFailed].filter((name) => !failures.has(name));
  }

  count(state: 'passed' | 'skipped'): number {
    const tests = [...this.#modules.values()].flatMap((module) => module.tests);
    return tests.filter((test) => test.state === state).length;
  }
}

function failuresOf(modules: ReadonlyMap<string, ModuleOutcome>): string[] {
  return [...modules].flatMap(([module, { tests, isBroken }]) => {
    const failed = tests.filter(({ state }) => state === 'failed');
    const names = failed.map(({ name }) => `${module} > ${name}`);
    return isBroken ? [...names, `${module}, outside its tests`] : names;
  });
}
