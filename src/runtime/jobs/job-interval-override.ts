import { buildSettings } from '#runtime/build-settings.ts';

/**
 * The interval that developers or tests want for a repeating job or sync instead of its own, in
 * milliseconds. 0: it isn't to run at all.
 */
export function getJobIntervalOverride(name: string): number | undefined {
  return overrides.get(name);
}

const overrides = new Map(
  buildSettings.jobIntervals.split(',').flatMap((text) => {
    const [, name, digits] = /^\s*(.+?)\s*=\s*(\d+)\s*$/.exec(text) ?? [];
    return name ? [[name, Number(digits)] as const] : [];
  }),
);
