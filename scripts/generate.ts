import { delimiter, resolve } from 'node:path';
import { ProgramGroup } from './program-group.ts';

/** Renews all code that is made from other files: wire schemas and typed texts. */
const generators = [
  ['node_modules/@bufbuild/buf/bin/buf', 'generate'],
  ['src/i18n/generate-messages.ts'],
];

// The first one looks there for its plugin.
const env = {
  ...process.env,
  PATH: `${resolve('node_modules/.bin')}${delimiter}${process.env.PATH}`,
};
const programs = new ProgramGroup();
for (const generator of generators) {
  const { exitCode } = await programs.run(generator, { env });
  if (exitCode !== 0) process.exit(exitCode);
}
