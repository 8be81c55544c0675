import { registerErrorClass } from '#mesh/errors.ts';

/** There are more changes than can be shown. */
export class MaxPagesReachedError extends Error {
  static readonly id = 'MaxPagesReachedError';
  override readonly name = MaxPagesReachedError.id;

  constructor() {
    super('There are too many changes');
  }
}

registerErrorClass(MaxPagesReachedError);
