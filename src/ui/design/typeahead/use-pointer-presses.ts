import { useEffect, useRef, useState } from 'react';

/** What the pointer did last, while the results are open. */
export function usePointerPresses(isOpen: boolean) {
  const isLastAction = useRef(false);
  const [isOnInput, setIsOnInput] = useState(false);

  useEffect(() => {
    if (!isOpen) return;
    isLastAction.current = false;
    const markPress = () => {
      isLastAction.current = true;
    };
    const markKey = () => {
      isLastAction.current = false;
    };
    document.addEventListener('mousedown', markPress, true);
    document.addEventListener('keydown', markKey, true);
    return () => {
      document.removeEventListener('mousedown', markPress, true);
      document.removeEventListener('keydown', markKey, true);
    };
  }, [isOpen]);

  useEffect(() => {
    if (!isOnInput) return;
    const release = () => setIsOnInput(false);
    // A press that becomes a drag ends without a release.
    const ends = ['mouseup', 'dragend'] as const;
    for (const end of ends) document.addEventListener(end, release, true);
    return () => {
      for (const end of ends) document.removeEventListener(end, release, true);
    };
  }, [isOnInput]);

  return {
    /** The last thing that the user did was a press, not a key. */
    isLastAction: () => isLastAction.current,
    /** A press on the input is under way, which may end outside it. */
    isOnInput,
    startOnInput: () => setIsOnInput(true),
  };
}
