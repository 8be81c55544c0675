export type OsName = 'mac' | 'windows' | 'android' | 'ios' | 'linux';

/** The first that fits counts: phones also name the system that theirs comes from. */
const systems: readonly [OsName | undefined, RegExp][] = [
  [undefined, /Windows Phone/],
  ['windows', /Windows/],
  ['ios', /iPhone|iPad|iPod/],
  ['mac', /Macintosh/],
  ['android', /Android/],
  ['linux', /Linux/],
];

const [osName] = systems.find(([, pattern]) => pattern.test(navigator.userAgent)) ?? [];

/** The system that this page runs on; undefined for others than these, and in processes without a page. */
export function getOsName(): OsName | undefined {
  return osName;
}
