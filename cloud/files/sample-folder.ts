import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { gunzipSync } from 'node:zlib';

/** Where the samples lie in the team's folder. */
export const samplesPath = '/Samples';

/** Written by `make-samples.ts` and its like. A build has them beside its own folder. */
const folder = [
  join(import.meta.dirname, 'samples'),
  join(dirname(import.meta.dirname), 'cloud-samples'),
].find(existsSync);

/** Ends the names of those that are kept small and only unpacked when somebody asks. */
const packed = '.packed';

interface SampleFile {
  path: string;
  /** Stands for the contents, which each cloud would otherwise copy into its store. */
  reference: string;
  /** Milliseconds since 1970. */
  time: number;
  author: string;
}

/** What belongs to a sample beside its contents lies in a folder that is called after it. */
const partsEnding = '.parts';

/** One of each kind of file, in folders by what they are for. */
export function sampleFiles(): SampleFile[] {
  if (!folder) return [];
  const half = 182 * 24 * 60 * 60_000;
  return readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map(({ parentPath, name }) => join(parentPath, name).slice(folder.length + 1))
    .map((name) => name.replaceAll('\\', '/'))
    .filter((name) => !name.startsWith('.') && !name.includes(`${partsEnding}/`))
    .sort()
    .map((name, index) => ({
      path: `${samplesPath}/${name.replace(/\.packed$/, '')}`,
      reference: `${sizeOf(name)} ${name}`,
      time: Date.now() - half + index * 60_000,
      author: 'Maya Lindqvist',
    }));
}

/** The film of a meeting, which lies in the folder of its project. */
export function findMeetingFilm(title: string): string | undefined {
  const name = `.meetings/${title}`;
  return existsSync(join(folder ?? '', name)) ? `${sizeOf(name)} ${name}` : undefined;
}

export function readSamplePart(
  reference: string,
  part: string,
): Uint8Array<ArrayBuffer> | undefined {
  const path = join(folder ?? '', `${nameIn(reference)}${partsEnding}`, part);
  return existsSync(path) ? new Uint8Array(readFileSync(path)) : undefined;
}

export function readSample(reference: string): Uint8Array<ArrayBuffer> {
  const name = nameIn(reference);
  const bytes = readFileSync(join(folder ?? '', name));
  return new Uint8Array(name.endsWith(packed) ? gunzipSync(bytes) : bytes);
}

function nameIn(reference: string): string {
  return reference.slice(reference.indexOf(' ') + 1);
}

function sizeOf(name: string): number {
  const path = join(folder ?? '', name);
  // A packed file ends with its size.
  return name.endsWith(packed)
    ? readFileSync(path).readUInt32LE(statSync(path).size - 4)
    : statSync(path).size;
}
