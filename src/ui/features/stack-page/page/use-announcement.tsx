/*
 * Holds one text in a polite live region and empties it two seconds later, so that it does not
 * linger there.
 */
import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';

/** Milliseconds. */
const announcedFor = 2000;

/** Tells screen readers what has happened. Draw `announcement` somewhere. */
export function useAnnouncement(): {
  announce: (text: string) => void;
  announcement: ReactNode;
} {
  // An object, so that announcing the same text twice is still a change of state and starts the
  // timer afresh.
  const [said, setSaid] = useState({ text: '' });
  useEffect(() => {
    if (!said.text) return;
    const timer = setTimeout(() => setSaid({ text: '' }), announcedFor);
    return () => clearTimeout(timer);
  }, [said]);
  return {
    announce: useCallback((text) => setSaid({ text }), []),
    announcement: (
      <span role="status" aria-live="polite" className={visuallyHidden}>
        {said.text}
      </span>
    ),
  };
}
