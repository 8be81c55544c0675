import { isDesktopLocalFileResult, type ShownResult } from '../shown-result.ts';

export function getVirtualPath({ virtualPath }: ShownResult): readonly string[] {
  return virtualPath ?? [];
}

/** The folders that lead to a file of this machine; empty for anything else. */
export function getLocalPathSegments(result: ShownResult): readonly string[] {
  if (!isDesktopLocalFileResult(result)) return [];
  return result.desktopLocalFileMetadata?.pathSegments ?? [];
}

/** The whole path, or only where it ends. */
export function formatPath(segments: readonly string[], isFull: boolean): string {
  return isFull ? segments.join(' > ') : (segments.at(-1) ?? '');
}

export function hasPathSegments(segments: readonly string[]): boolean {
  return Boolean(segments.at(-1));
}

/** "folder" for an address without one. A dot at the start is that of a hidden file. */
export function getUrlExtension({ url }: ShownResult): string | undefined {
  if (!url) return undefined;
  const dot = url.lastIndexOf('.');
  return dot < 2 ? 'folder' : url.slice(dot + 1);
}
