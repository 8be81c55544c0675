import type { ProgramGroup } from './program-group.ts';

const isTerminal = process.stdout.isTTY === true;
const checks = {
  Types: ['node_modules/typescript/bin/tsc', '--noEmit', '--pretty', String(isTerminal)],
  Lint: ['node_modules/@biomejs/biome/bin/biome', 'ci', `--colors=${isTerminal ? 'force' : 'off'}`],
  Imports: ['scripts/check-imports.ts'],
  Build: ['scripts/run.mjs', 'build'],
};

/** Runs the checks side by side, prints what is wrong and resolves to the names of what failed. */
export async function runChecks(
  programs: ProgramGroup,
  names: readonly (keyof typeof checks)[],
): Promise<string[]> {
  const failed = await Promise.all(
    names.map(async (name) => {
      const { exitCode, output } = await programs.run(checks[name], { output: 'kept' });
      if (exitCode === 0) return [];
      console.log(`\n${name}: failed\n${output}`);
      return [name];
    }),
  );
  return failed.flat();
}
