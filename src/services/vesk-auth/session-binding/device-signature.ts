import { ByteWriter } from './byte-writer.ts';
import { computeOnce } from './compute-once.ts';
import { clamp, collectDeviceFacts, type DeviceFacts } from './device-facts.ts';
import { hash32, hash64 } from './text-hashes.ts';

/**
 * The device signature of this process: tells one machine from another without naming anything of
 * it. A failure stays until `reset`.
 */
export const getDeviceSignature = computeOnce(
  async () => encodeDeviceSignature(await collectDeviceFacts()),
  { keepsFailure: true },
);

/**
 * A version byte, a mask of the facts that are there, then these facts in the order of their bits.
 * Texts enter as hashes only. Answers the bytes in Base64.
 */
export async function encodeDeviceSignature(facts: DeviceFacts): Promise<string> {
  const body = new ByteWriter();
  let mask = 0;
  for (const [bit, write] of entries.entries()) {
    const entry = await write(facts);
    if (!entry) continue;
    mask |= 1 << bit;
    body.concat(entry);
  }
  const bytes = new ByteWriter().u8(1).u32be(mask).concat(body).finish();
  return btoa(String.fromCharCode(...bytes));
}

type Entry = ByteWriter | undefined;

const text64 = async (text?: string): Promise<Entry> =>
  text ? new ByteWriter().u64be(await hash64(text)) : undefined;
const flag = (value?: boolean): Entry =>
  value === undefined ? undefined : new ByteWriter().u8(value ? 1 : 0);
const byte = (value?: number): Entry =>
  value === undefined ? undefined : new ByteWriter().u8(value);

/** Facts by the bit that says whether they are there, lowest first. */
const entries: readonly ((facts: DeviceFacts) => Entry | Promise<Entry>)[] = [
  (facts) => text64(facts.platform),
  (facts) => text64(facts.architecture),
  ({ bitness }) => byte(bitness && (bitness === '32' ? 1 : 2)),
  (facts) => flag(facts.mobile),
  ({ languages = [] }) => {
    if (!languages.length) return undefined;
    const first = languages.slice(0, 5);
    const writer = new ByteWriter().varu(first.length);
    for (const language of first) writer.u32be(hash32(language));
    return writer;
  },
  (facts) => text64(facts.timeZone),
  ({ locale }) => (locale ? new ByteWriter().u32be(hash32(locale)) : undefined),
  ({ hardwareConcurrency: count }) => byte(count && clamp(count, 1, 64)),
  (facts) => byte(facts.deviceMemory),
  ({ maxTouchPoints: points }) => byte(points === undefined ? undefined : touchBucket(points)),
  ({ screen }) =>
    screen &&
    new ByteWriter()
      .varu(screen.width)
      .varu(screen.height)
      .u8(clamp(screen.dpr10, 1, 100))
      .u8(clamp(screen.colorDepth, 1, 48)),
  (facts) => flag(facts.prefersDark),
  (facts) => flag(facts.reducedMotion),
  (facts) => byte(facts.storageBucket),
  (facts) => text64(facts.webglVendor),
  (facts) => text64(facts.webglRenderer),
];

function touchBucket(points: number): number {
  if (points < 1) return 0;
  if (points < 2) return 1;
  return points < 5 ? 2 : 3;
}
