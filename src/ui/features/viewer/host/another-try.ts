const tries = new Map<string, () => void>();

/** While a file isn't shown for a reason that may pass. Gives what takes the offer back. */
export function offerAnotherTry(sharedLinkUrl: string, tryAgain: () => void): () => void {
  tries.set(sharedLinkUrl, tryAgain);
  return () => {
    if (tries.get(sharedLinkUrl) === tryAgain) tries.delete(sharedLinkUrl);
  };
}

/** Asks for a file anew whose preview has failed. False when there is nothing to be tried again. */
export function tryPreviewAgain(sharedLinkUrl: string | undefined): boolean {
  const tryAgain = tries.get(sharedLinkUrl ?? '');
  tryAgain?.();
  return tryAgain !== undefined;
}
