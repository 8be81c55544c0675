import { gte, valid } from 'semver';

/** Whether the browser extension that is connected offers its service at all. */
export function extensionSupportsTabIngestion(): boolean {
  return isAtLeast('5.373.0');
}

/** Whether its tabs can be searched. */
export function extensionSupportsLocalIndexSearch(): boolean {
  return isAtLeast('5.419.0');
}

function isAtLeast(wanted: string): boolean {
  // Every process and thread has it there.
  const { getExtensionVersion } = globalThis as { getExtensionVersion?: () => string | undefined };
  const version = valid(getExtensionVersion?.());
  return version !== null && gte(version, wanted);
}
