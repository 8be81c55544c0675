import { execFile } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { cpus } from 'node:os';
import { promisify } from 'node:util';
import { tagged } from '#runtime/logging/logger.ts';

/** What the system says of the processor. All in any case. */
export interface Processor {
  manufacturer?: string | undefined;
  brand?: string | undefined;
  arch?: string | undefined;
  readFlags(): Promise<unknown>;
}

const log = tagged('wharl');

/** Processors that are quick enough, by their brand, where their abilities can't be read. */
const capableProcessors: readonly [manufacturer: string, brand: RegExp][] = [
  ['intel', /\bi[3579][-\s]?(1[0-9]|2[0-9])\d{2,3}[a-z]*\b/],
  ['intel', /\bcore\s+ultra\s+[579]\s+\d{3}[a-z]*\b/],
  ['intel', /\bcore\s+[357]\s+\d{3}[a-z]*\b/],
  ['amd', /\bryzen\s+(5|7|9)\s*(7|8|9)\d{2,3}[a-z]*\b/],
  ['amd', /\bryzen\s+ai\b/],
  ['intel', /\bxeon\b/],
  ['amd', /\bthreadripper\b/],
  ['amd', /\bepyc\b/],
];

/** Whether this machine can compare thousands of texts while somebody types. */
export async function isWharlHardwareSupported(processor = thisProcessor()): Promise<boolean> {
  const { manufacturer = '', brand = '', arch = '' } = processor;
  log.infoRemoteNoPii(`Checking if Wharl can run on ${manufacturer} ${brand} (${arch})`);
  const maker = manufacturer.toLowerCase();
  if (maker.includes('apple') && arch.toLowerCase() === 'arm64') return true;

  const flags = toNames(await processor.readFlags().catch(() => undefined));
  const isWide = flags.some((flag) => flag === 'avx2' || flag.startsWith('avx512'));
  if (arch.includes('64') && isWide) return true;
  return capableProcessors.some(
    ([name, pattern]) => maker.includes(name) && pattern.test(brand.toLowerCase()),
  );
}

function toNames(flags: unknown): string[] {
  const names = typeof flags === 'string' ? flags.split(/\s+/) : Array.isArray(flags) ? flags : [];
  return names.map((name) => String(name).toLowerCase());
}

function thisProcessor(): Processor {
  const brand = cpus()[0]?.model.trim();
  return {
    brand,
    // Every maker has its name in those of its processors.
    manufacturer: /apple|intel|amd/i.exec(brand ?? '')?.[0],
    arch: process.arch,
    readFlags,
  };
}

/** Windows doesn't tell them: there the brand has to do. */
async function readFlags(): Promise<string | undefined> {
  switch (process.platform) {
    case 'linux':
      return /^flags\s*:(.*)$/m.exec(await readFile('/proc/cpuinfo', 'utf8'))?.[1];
    case 'darwin': {
      const names = ['machdep.cpu.features', 'machdep.cpu.leaf7_features'];
      return (await promisify(execFile)('/usr/sbin/sysctl', ['-n', ...names])).stdout;
    }
    default:
      return undefined;
  }
}
