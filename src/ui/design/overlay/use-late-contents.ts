import { useLayoutEffect, useState } from 'react';
import { holdKeys } from './hold-keys.ts';

export interface LateContents {
  /** Gets what an overlay shows, and knows when it is there. Without it nothing has to come. */
  prepare?: (() => Promise<void>) | undefined;
  isOpen: boolean;
  /** The keyboard goes to it, with all keys that are pressed before it is there. */
  takesFocus: boolean;
}

/** Whether an overlay has what it shows, for which its first opening waits. */
export function useLateContents({ prepare, isOpen, takesFocus }: LateContents): boolean {
  const [areThere, setAreThere] = useState(prepare === undefined);
  useLayoutEffect(() => {
    if (!isOpen || areThere || !prepare) return;
    const coming = prepare().then(() => setAreThere(true));
    if (takesFocus) void holdKeys(coming);
  }, [isOpen, areThere, prepare, takesFocus]);
  return areThere;
}
