import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { formatFigure, type Measurement } from './bench/figure.ts';

/** Runs the measurements of the folder `bench`, or those whose file names hold an argument. */
const folder = join(import.meta.dirname, 'bench');
const wanted = process.argv.slice(2);

const files = (await readdir(folder)).filter(
  (file) => file.endsWith('.ts') && file !== 'figure.ts',
);
for (const file of files.sort()) {
  if (wanted.length > 0 && !wanted.some((word) => file.includes(word))) continue;
  const { default: measure }: { default: Measurement } = await import(`./bench/${file}`);
  // One after the other: they would disturb each other.
  for (const figure of await measure()) console.log(formatFigure(figure));
}
