import { registerErrorClass } from '#mesh/errors.ts';

/** The cloud still knows the file, but only as one that was deleted. */
export class FileDeletedError extends Error {
  static readonly id = 'FileDeletedError';
  override readonly name = FileDeletedError.id;

  constructor() {
    super('File has been deleted');
  }
}

registerErrorClass(FileDeletedError);
