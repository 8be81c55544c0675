import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { openDesktop, temporaryFolder } from '#test/desktop.ts';
import { ProgramGroup } from './program-group.ts';
import { runChecks } from './source-checks.ts';
import { TestLedger } from './test-ledger.ts';
import type { TestEvent } from './test-reporter.ts';

/**
 * Side by side, as the last part waits for whole applications most of the time, and a browser for the one server that
 * it loads its modules from. Whoever names files wants them in one list.
 */
const allTests = [
  ['--project=unit', '--project=browser', '--shard=1/2'],
  ['--project=unit', '--project=browser', '--shard=2/2'],
  ['--project=e2e'],
];

/**
 * Everything that has to be right before a change lands: types, lint, build and tests. With
 * arguments only the tests that they name.
 *
 * Test machines are shared and noisy. There (CI is set) the files of failed tests run again, twice
 * at most, when the others are done; what passed only then is listed, so that somebody mends it.
 */
const repetitions = process.env.CI ? 2 : 0;
const timeLimitMinutes = 40;

const filters = process.argv.slice(2);
const checks = new ProgramGroup();
const tests = new ProgramGroup();
const ledger = new TestLedger();
let isCutShort = false;

const endEarly = async () => {
  isCutShort = true;
  await Promise.all([checks.end(), tests.end()]);
};
setTimeout(endEarly, timeLimitMinutes * 60_000).unref();
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, endEarly);

const [failedChecks] = await Promise.all([
  filters.length > 0 ? [] : runChecks(checks, ['Types', 'Lint', 'Imports', 'Build']),
  runTests(),
]);

const { failures, unsteady } = ledger;
const passed = ledger.count('passed');
printList('Passed only when tried again:', unsteady);
printList('Failed:', [...failures, ...failedChecks]);
if (isCutShort) console.log(`\nCut short, by a signal or after ${timeLimitMinutes} minutes.`);
console.log(`\n${passed} passed, ${failures.length} failed, ${ledger.count('skipped')} skipped`);
const isGood = passed > 0 && failures.length === 0 && failedChecks.length === 0;
process.exit(isGood ? 0 : 1);

async function runTests(): Promise<void> {
  // Tests open desktops of their own; what they start without one still mustn't meet the real one.
  await using desktop = process.platform === 'linux' ? await openDesktop() : undefined;
  // Tests that are killed leave their files, browsers some even when they end.
  await using scratch = await temporaryFolder();
  const env = { ...(desktop?.env ?? process.env), TMPDIR: scratch.path };

  let files: readonly string[] = filters;
  for (let run = 0; run <= repetitions && !isCutShort; run++) {
    if (run > 0) console.log(`\nAgain, since something failed: ${files.join(', ') || 'all tests'}`);
    const parts = files.length > 0 ? [files] : allTests;
    ledger.addRun(...(await Promise.all(parts.map((part) => runVitest(part, env)))));
    if (ledger.failures.length === 0) break;
    files = ledger.failedFiles ?? filters;
  }
  printList('Left running by the tests, and ended now:', await tests.end());
}

async function runVitest(chosen: readonly string[], env: NodeJS.ProcessEnv): Promise<TestEvent[]> {
  await using folder = await temporaryFolder();
  const record = join(folder.path, 'record');
  await writeFile(record, '');
  const reporters = ['--reporter=default', '--reporter=./scripts/test-reporter.ts'];
  await tests.run(['node_modules/vitest/vitest.mjs', 'run', ...reporters, ...chosen], {
    env: { ...env, VESK_TEST_RECORD: record },
  });
  const lines = (await readFile(record, 'utf8')).split('\n').filter(Boolean);
  return lines.map((line) => JSON.parse(line));
}

function printList(title: string, lines: readonly string[]): void {
  if (lines.length > 0) console.log(`\n${title}\n${lines.map((line) => `  ${line}`).join('\n')}`);
}
