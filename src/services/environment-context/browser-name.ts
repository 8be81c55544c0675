/** What browsers are called among ourselves. Desktops call them "Google Chrome" or "Firefox ESR". */
const shortNames = ['chrome', 'chromium', 'edge', 'firefox', 'safari', 'brave', 'opera'];

/** Undefined for a browser that we have no name for. */
export function shortBrowserName(name: string): string | undefined {
  const lowerCased = name.toLowerCase();
  return shortNames.find((known) => lowerCased.includes(known));
}
