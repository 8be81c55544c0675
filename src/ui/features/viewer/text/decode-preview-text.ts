import { useEffect, useMemo } from 'react';
import type { PreviewKey } from '../state/preview-key.ts';
import { perPreview, useSetViewerValue, useViewerValue } from '../state/viewer-store.ts';

const encodings = ['utf-8', 'utf-16le', 'utf-16be'] as const;
export type TextEncoding = (typeof encodings)[number];

/** What a text was read with stays: later bytes of it may lack the sign at the start. */
const encodingOf = perPreview<TextEncoding | undefined>(undefined);

export function usePreviewText(previewKey: PreviewKey, bytes: ArrayBuffer | undefined) {
  const stored = useViewerValue(encodingOf(previewKey));
  const store = useSetViewerValue(encodingOf(previewKey));
  const encoding = stored ?? (bytes && detectEncoding(bytes));
  useEffect(() => {
    if (encoding && encoding !== stored) store(encoding);
  }, [encoding, stored, store]);
  return useMemo(
    () => (bytes && encoding ? new TextDecoder(encoding).decode(bytes) : undefined),
    [bytes, encoding],
  );
}

/** By the byte-order mark; texts without one are in UTF-8. */
export function detectEncoding(bytes: ArrayBuffer): TextEncoding {
  const [first, second] = new Uint8Array(bytes, 0, Math.min(2, bytes.byteLength));
  if (first === 0xfe && second === 0xff) return 'utf-16be';
  return first === 0xff && second === 0xfe ? 'utf-16le' : 'utf-8';
}
