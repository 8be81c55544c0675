import { isApiResponseError } from '#api/api-response-error.ts';
import { record, tagged } from '#api/readers/fields.ts';
import { FileDeletedError } from '#chat-model/cowork/file-deleted-error.ts';

/** A file of the user's cloud, as it was when the user opened it. */
export interface OpenedFile {
  /** Empty where the cloud tells none. */
  id: string;
  path: string;
}

/**
 * Asks for a file where it is now: agents and others move files that somebody looks at. When there is none with
 * its id any more, what lies in its place counts. While the cloud can't say, nothing does: another file may lie
 * there by now.
 */
export async function findMoved<Result>(
  { id, path }: OpenedFile,
  ask: (place: string) => Promise<Result>,
): Promise<Result> {
  if (!id) return ask(path);
  try {
    return await ask(id);
  } catch (error) {
    if (!isGone(error)) throw error;
    return ask(path);
  }
}

/** Whether there is no such file. One that can't be read for other reasons is there, and must not be replaced. */
export function isGone(error: unknown): boolean {
  if (error instanceof FileDeletedError) return true;
  if (!isApiResponseError(error)) return false;
  return tagged(record(error.error.error)?.path)?.['.tag'] === 'not_found';
}
