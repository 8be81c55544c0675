import { isApiResponseError } from '#api/api-response-error.ts';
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

/** Whether there is no such file. Routes of files say so with a conflict. */
export function isGone(error: unknown): boolean {
  return (
    error instanceof FileDeletedError ||
    (isApiResponseError(error) && [403, 404, 409].includes(error.status))
  );
}
