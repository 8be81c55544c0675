import { useEffect, useState } from 'react';

/** Milliseconds within which a second click still belongs to the first one. */
const doubleClickMs = 500;

/**
 * Whether something has stood there for long enough that a click is meant for it, and not for what was there
 * before.
 *
 * @param content what it says. Other contents have to stand there anew.
 */
export function useSettled(content: string): boolean {
  const [settled, setSettled] = useState<string>();
  useEffect(() => {
    const timer = setTimeout(() => setSettled(content), doubleClickMs);
    return () => clearTimeout(timer);
  }, [content]);
  return settled === content;
}
