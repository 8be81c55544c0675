/** Undefined when there is nothing: what went wrong is reported, unless it was called off. */
export async function fetchMotionPhotoBytes(
  url: string,
  signal: AbortSignal,
  onError: (error: Error) => void,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
  try {
    const response = await fetch(url, { credentials: 'include', signal });
    // The service answers some films with 400, and they play.
    if (response.status === 200 || response.status === 400) {
      return new Uint8Array(await response.arrayBuffer());
    }
    onError(new Error(`Motion photo request failed: status ${response.status}`));
  } catch (error) {
    if (signal.aborted) return undefined;
    onError(error instanceof Error ? error : new Error('Unknown error fetching motion photo'));
  }
  return undefined;
}
