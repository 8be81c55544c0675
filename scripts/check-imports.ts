/*
 * Checks the imports of all files that git tracks or would offer to add, prints the faults and
 * exits with 1 if there are some.
 */
import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { checkImports } from './import-rules.ts';

const listed = execFileSync('git', ['ls-files', '--cached', '--others', '--exclude-standard'], {
  encoding: 'utf8',
  maxBuffer: 64 * 1024 * 1024,
});
/**
 * Drops files that git still lists but that are deleted, and the empty string after the last line
 * break.
 */
const faults = await checkImports(listed.split('\n').filter((file) => existsSync(file)));
if (faults.length > 0) console.log(faults.join('\n'));
process.exitCode = faults.length > 0 ? 1 : 0;
