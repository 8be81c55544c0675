/** A text matches when it is part of what is examined. */
export type IgnorePattern = string | RegExp;

/**
 * Failures that are no faults of the application: they don't count as crashes, and the crash
 * reporters of some processes leave them out.
 */
export const ErrorIgnorePatterns = {
  NETWORK: [
    /TypeError: (Failed to fetch|fetch failed|terminated|NetworkError|Load failed)/,
    'NetworkError when attempting to fetch resource',
    /Response failed with a \d+ code/,
    /(ERR_NETWORK_CHANGED|ERR_CONNECTION_RESET)/,
    'HavlundResponseError',
    'DOMException: The operation was aborted due to timeout',
    'DOMException: signal timed out',
    'DOMException: The user aborted a request',
  ],
  TESSEL: [
    'Missing access token',
    'Did not receive a connection response',
    'Failed to find dependency',
  ],
  PELLOC_MAIN: [
    /Attempting to get window state for (pelloc-persistent|pelloc-launcher) but it has been destroyed/,
    /Did not receive a connection response from "pelloc-devtools"/,
    'ENFILE: file table overflow',
    'IntentionalWorkerCrash',
  ],
  RESIZE_OBSERVER: [
    'ResizeObserver loop limit exceeded',
    'ResizeObserver loop completed with undelivered notifications',
  ],
  DESKTOP_AUTO_UPDATE: [
    'Could not connect to the server',
    'OSStatus error -60005',
    'OSStatus error -60006',
  ],
  EXTENSION_CONTENT_SCRIPT: [
    'The message port closed before a response was received',
    'Could not establish connection. Receiving end does not exist.',
    'Load failed',
    'Extension context invalidated',
  ],
  EXTENSION_POPUP: [
    'Script error.',
    'Blocked a frame with origin',
    'SecurityError: The operation is insecure.',
    'Extension context invalidated.',
    'Promise was cancelled',
  ],
  EXTENSION_BACKGROUND: [
    'Attempting to use a disconnected port object',
    'The browser is shutting down.',
  ],
} satisfies Record<string, readonly IgnorePattern[]>;

/** Whether the failure is no fault of the application. Nothing at all is none. */
export function isErrorIgnored(error: Error | undefined): boolean {
  return !error || Object.values(ErrorIgnorePatterns).some((group) => matchesError(group, error));
}

/** Whether one of the patterns is found in the error's message, name or stack. */
export function matchesError(patterns: readonly IgnorePattern[], error: Error): boolean {
  const texts = [error.message, error.name, error.stack ?? ''];
  return patterns.some((pattern) =>
    texts.some((text) =>
      typeof pattern === 'string' ? text.includes(pattern) : pattern.test(text),
    ),
  );
}
