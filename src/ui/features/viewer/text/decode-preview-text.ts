import { useEffect, useMemo } from 'react';
import type { PreviewKey } from '../state/preview-key.ts';
import { perPreview, useSetViewerValue, useViewerValue } from '../state/viewer-store.ts';

/** What a text was read with stays: later bytes of it may lack the sign at the start. */
const encodingOf = perPreview<string | undefined>(undefined);

/** Undefined until it's known how the text is written. */
export function usePreviewText(previewKey: PreviewKey, bytes: ArrayBuffer | undefined) {
  const stored = useViewerValue(encodingOf(previewKey));
  const store = useSetViewerValue(encodingOf(previewKey));
  const found = useMemo(() => bytes && detectEncoding(bytes), [bytes]);
  const encoding = stored ?? found;
  useEffect(() => {
    if (encoding && encoding !== stored) store(encoding);
    if (encoding || !bytes) return;
    let isCurrent = true;
    void findEncoding(bytes).then((guessed) => {
      if (isCurrent) store(guessed);
    });
    return () => {
      isCurrent = false;
    };
  }, [bytes, encoding, stored, store]);
  return useMemo(
    () => (bytes && encoding ? new TextDecoder(encoding).decode(bytes) : undefined),
    [bytes, encoding],
  );
}

/** By the byte-order mark, or because it can only be UTF-8. Undefined for what has to be guessed. */
export function detectEncoding(bytes: ArrayBuffer): string | undefined {
  const all = new Uint8Array(bytes);
  const [first, second] = all;
  if (first === 0xfe && second === 0xff) return 'utf-16be';
  if (first === 0xff && second === 0xfe) return 'utf-16le';
  // Texts in UTF-16 without a mark have zeros, and may look like UTF-8 apart from that.
  return !all.includes(0) && isUtf8(bytes) ? 'utf-8' : undefined;
}

/** What guesses is loaded with the first text that needs it. */
export async function findEncoding(bytes: ArrayBuffer): Promise<string> {
  const encoding = detectEncoding(bytes);
  if (encoding) return encoding;
  const guesser = await import('./guess-encoding.ts').catch(() => undefined);
  return guesser?.guessEncoding(new Uint8Array(bytes)) ?? 'utf-8';
}

function isUtf8(bytes: ArrayBuffer): boolean {
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(bytes);
    return true;
  } catch {
    return false;
  }
}
