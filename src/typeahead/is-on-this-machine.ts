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

/** Says of a result that it was read from the chat app on this machine. */
export const chatAppOrigin = 'desktop_chat_app';

const localRecordTypes = new Set([
  'vesk_desktop_local_file',
  'vesk_desktop_application',
  'browser_tab',
]);

/** Whether the cloud knows nothing of it, such as a file of this machine or a page that was visited. */
export function isKnownHereOnly(
  result: Pick<FoundDocument, 'recordType' | 'dataSource'> & Parameters<typeof isOnThisMachine>[0],
): boolean {
  return (
    isOnThisMachine(result) ||
    localRecordTypes.has(result.recordType?.['.tag'] ?? '') ||
    result.dataSource?.origin === chatAppOrigin
  );
}
