import type { Cancellable } from '../host.ts';

/** An event that tells its sender whether a listener prevented it. */
export function createCancellable(): Cancellable & { readonly isPrevented: boolean } {
  let isPrevented = false;
  return {
    preventDefault() {
      isPrevented = true;
    },
    get isPrevented() {
      return isPrevented;
    },
  };
}
