/*
 * Runs the checks of types, lint and imports, and exits with 0 only when none of them failed.
 */
import { ProgramGroup } from './program-group.ts';
import { runChecks } from './source-checks.ts';

const failed = await runChecks(new ProgramGroup(), ['Types', 'Lint', 'Imports']);
if (failed.length === 0) console.log('Types and lint are in order.');
process.exitCode = failed.length === 0 ? 0 : 1;
