import { useEffect } from 'react';
import { type AnnounceOptions, announce } from './announce.ts';

interface AnnouncedOptions extends AnnounceOptions {
  /** Milliseconds that a text has to stand before it is said, where each key brings another one. */
  settledMs?: number;
}

/** Has screen readers say the text, and again whenever it has become another one. */
export function useAnnounced(
  text: string | undefined,
  { isUrgent = false, settledMs = 0 }: AnnouncedOptions = {},
): void {
  useEffect(() => {
    if (!text) return;
    const timer = setTimeout(() => announce(text, { isUrgent }), settledMs);
    return () => clearTimeout(timer);
  }, [text, isUrgent, settledMs]);
}
