import { registerErrorClass } from '#mesh/errors.ts';

/** Nothing came from the search for too long. Pages that test for it get it as such. */
export class SearchTimeoutError extends Error {
  static readonly id = 'SearchTimeoutError';
  override readonly name = SearchTimeoutError.id;

  constructor(seconds: number) {
    super(`Search operation timed out after ${seconds} seconds`);
  }
}

registerErrorClass(SearchTimeoutError);
