import { useEffect } from 'react';
import { type AnnounceOptions, announce } from './announce.ts';

/** Has screen readers say the text, and again whenever it has become another one. */
export function useAnnounced(
  text: string | undefined,
  { isUrgent = false }: AnnounceOptions = {},
): void {
  useEffect(() => {
    if (text) announce(text, { isUrgent });
  }, [text, isUrgent]);
}
