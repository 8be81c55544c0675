import { parse } from 'bowser';

export const USER_AGENT_INFO = parse(navigator.userAgent);

export type OsName = 'mac' | 'windows' | 'android' | 'ios' | 'linux';

const osName = toOsName(USER_AGENT_INFO.os.name);

/** The system that this page runs on; undefined for others than these, and in processes without a page. */
export function getOsName(): OsName | undefined {
  return osName;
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
