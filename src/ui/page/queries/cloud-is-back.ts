import { useEffect } from 'react';
import { Subject } from 'rxjs';

/** Something that a page shows couldn't be loaded, and not because the cloud refused it. */
export const cloudFailed$ = new Subject<void>();

/** What has failed may be loaded again. Queries do so by themselves. */
export const cloudIsBack$ = new Subject<void>();

/**
 * For pages whose answers of the cloud don't lie in queries. Hand it a function only while something is
 * missing: the cloud is asked from then on, and the function called once it answers.
 */
export function useWhenCloudIsBack(loadAgain: (() => void) | undefined): void {
  useEffect(() => {
    if (!loadAgain) return undefined;
    const waiting = cloudIsBack$.subscribe(loadAgain);
    cloudFailed$.next();
    return () => waiting.unsubscribe();
  }, [loadAgain]);
}
