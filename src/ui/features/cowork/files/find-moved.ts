/** A file of the user's cloud, as it was when the user opened it. */
export interface OpenedFile {
  /** Empty where the cloud tells none. */
  id: string;
  path: string;
}

/**
 * Asks for a file where it is now: agents and others move files that somebody looks at. When there is none with
 * its id any more, what lies in its place counts.
 */
export async function findMoved<Result>(
  { id, path }: OpenedFile,
  ask: (place: string) => Promise<Result>,
): Promise<Result> {
  if (!id) return ask(path);
  try {
    return await ask(id);
  } catch {
    return ask(path);
  }
}
