import { useEffect, useState } from 'react';

/** True for some time after each call, such as while a button says that it has done its work. */
export function useFlash(milliseconds = 2000): [isOn: boolean, start: () => void, end: () => void] {
  const [started, setStarted] = useState(0);
  useEffect(() => {
    if (started === 0) return;
    const timer = setTimeout(() => setStarted(0), milliseconds);
    return () => clearTimeout(timer);
  }, [started, milliseconds]);
  return [started > 0, () => setStarted((count) => count + 1), () => setStarted(0)];
}
