import { useEffect, useMemo } from 'react';
import { detectEncoding } from '#runtime/text/detect-encoding.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import { perPreview, useSetViewerValue, useViewerValue } from '../state/viewer-store.ts';

/** What a text was read with stays: later bytes of it may lack the sign at the start. */
const encodingOf = perPreview<string | undefined>(undefined);

/** Undefined until it's known how the text is written. */
export function usePreviewText(previewKey: PreviewKey, bytes: ArrayBuffer | undefined) {
  const stored = useViewerValue(encodingOf(previewKey));
  const store = useSetViewerValue(encodingOf(previewKey));
  const found = useMemo(() => bytes && detectEncoding(new Uint8Array(bytes)), [bytes]);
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
  return useMemo(() => {
    if (!bytes || !encoding) return undefined;
    // Lines of old Macs end with this alone, which browsers draw as nothing.
    return new TextDecoder(encoding).decode(bytes).replace(/\r(?!\n)/g, '\n');
  }, [bytes, encoding]);
}

/** What guesses is loaded with the first text that needs it. */
export async function findEncoding(bytes: ArrayBuffer): Promise<string> {
  const all = new Uint8Array(bytes);
  const encoding = detectEncoding(all);
  if (encoding) return encoding;
  const guesser = await import('#runtime/text/guess-encoding.ts').catch(() => undefined);
  return guesser?.guessEncoding(all) ?? 'utf-8';
}
