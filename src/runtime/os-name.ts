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

/** Read once. Only the system: nobody asks for the browser or the device. */
export const USER_AGENT_INFO = { os: findSystem(navigator.userAgent) };

/** The system that this page runs on; undefined for others than these, and in processes without a page. */
export function getOsName(): OsName | undefined {
  return USER_AGENT_INFO.os;
}

function findSystem(userAgent: string): OsName | undefined {
  return systems.find(([, pattern]) => pattern.test(userAgent))?.[0];
}
