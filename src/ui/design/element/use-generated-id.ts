import { useEffect, useState } from 'react';
import { v4 as randomId } from 'uuid';

/** The given id, else one made after the first rendering: the prefix and a random identifier. */
export function useGeneratedId(prefix: string, id?: string): string | undefined {
  const [generatedId, setGeneratedId] = useState<string>();
  const isNeeded = id === undefined;
  useEffect(() => {
    if (isNeeded) setGeneratedId((current) => current ?? `${prefix}${randomId()}`);
  }, [isNeeded, prefix]);
  return id ?? generatedId;
}
