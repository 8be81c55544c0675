/** Channels between a page's bridge script and the main process. */
export const bridgeChannels = {
  /** To the page: one error report of any process. */
  errorReport: 'error:main-to-renderer',
  /** To the page: version of the browser extension that is connected, or "" when it has left. */
  extensionVersion: 'extension-version',
  /** Both ways: a line of the log, for developers. */
  devLog: 'dev-log-proxy',
  devFetchRequest: 'dev-fetch-bridge-request',
  devFetchResponse: 'dev-fetch-bridge-response',
} as const;

/** The argument that tells a page that it is the launcher's. */
export const launcherArgument = '--launcher';
