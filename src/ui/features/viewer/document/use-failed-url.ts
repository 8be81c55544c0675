import { useEffect, useState } from 'react';

/** Milliseconds until a picture that hasn't come is asked for again: the connection may be back. */
const pause = 5000;

/** The address of a picture that hasn't come, as long as another try is too soon. */
export function useFailedUrl(): [failedUrl: string, setFailedUrl: (url: string) => void] {
  const [failedUrl, setFailedUrl] = useState('');
  useEffect(() => {
    if (!failedUrl) return;
    const timer = setTimeout(() => setFailedUrl(''), pause);
    return () => clearTimeout(timer);
  }, [failedUrl]);
  return [failedUrl, setFailedUrl];
}
