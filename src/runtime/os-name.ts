import systems from 'bowser/src/parser-os.js';

/** Only the system: what the parser knows of browsers and devices is several times as large. */
export const USER_AGENT_INFO = { os: findSystem(navigator.userAgent) };

export type OsName = 'mac' | 'windows' | 'android' | 'ios' | 'linux';

const osName = toOsName(USER_AGENT_INFO.os.name);

/** The system that this page runs on; undefined for others than these, and in processes without a page. */
export function getOsName(): OsName | undefined {
  return osName;
}

function findSystem(text: string) {
  const userAgent = { getUA: () => text, test: (pattern: RegExp) => pattern.test(text) };
  const system = systems.find(({ test }) =>
    typeof test === 'function' ? test(userAgent) : test.some(userAgent.test),
  );
  return system?.describe(text) ?? {};
}

function toOsName(parsedName: string | undefined): OsName | undefined {
  switch (parsedName) {
    case 'macOS':
      return 'mac';
    case 'Windows':
      return 'windows';
    case 'Android':
      return 'android';
    case 'iOS':
      return 'ios';
    case 'Linux':
      return 'linux';
    default:
      return undefined;
  }
}
