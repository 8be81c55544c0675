import { registerErrorClass } from '#mesh/errors.ts';

/** The disk hasn't taken a change, as it is full. The cloud has. Pages tell the user. */
export class OnlyInCloudError extends Error {
  static readonly id = 'OnlyInCloudError';
  override readonly name = OnlyInCloudError.id;

  constructor() {
    super('A change could not be written to the disk');
  }
}

registerErrorClass(OnlyInCloudError);
