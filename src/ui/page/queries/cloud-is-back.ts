import { useEffect } from 'react';
import { Subject } from 'rxjs';

/** The cloud can be reached again. Queries that have failed load by themselves then. */
export const cloudIsBack$ = new Subject<void>();

/** For pages whose answers of the cloud don't lie in queries. Does nothing without a function. */
export function useWhenCloudIsBack(loadAgain: (() => void) | undefined): void {
  useEffect(() => {
    const waiting = loadAgain && cloudIsBack$.subscribe(loadAgain);
    return () => waiting?.unsubscribe();
  }, [loadAgain]);
}
