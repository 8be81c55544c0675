import type { FoundDocument } from './model.ts';

/**
 * Whether the address of a result is a path that may be opened here. What a result calls itself doesn't
 * count, since the cloud may call it anything: only our own search of this machine says what kind of
 * file or application it is.
 */
export function isOnThisMachine({
  desktopLocalFileMetadata,
  desktopApplicationMetadata,
}: Pick<FoundDocument, 'desktopLocalFileMetadata' | 'desktopApplicationMetadata'>): boolean {
  return desktopLocalFileMetadata !== undefined || desktopApplicationMetadata !== undefined;
}
