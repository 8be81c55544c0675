import { QueryClientProvider } from '@tanstack/react-query';
import {
  persistQueryClientRestore,
  persistQueryClientSubscribe,
} from '@tanstack/react-query-persist-client';
import { type ReactNode, useEffect, useState } from 'react';
import { getIsLauncher } from '#runtime/environment.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import { queryPersistence } from '#ui/page/queries/query-client-options.ts';
import { createQueryPersister } from '#ui/page/queries/query-persister.ts';
import { queryClient } from './query-client.ts';

/** Without the stored answers the pages ask the cloud. */
const RESTORE_LIMIT_MS = 2000;

const persistence = {
  ...queryPersistence,
  queryClient,
  persister: createQueryPersister(),
  buster: '',
};

/** Answers of the cloud that are marked as persistent are there again after a restart. */
export function QueryCachePersistenceProvider({ children }: { children: ReactNode }) {
  const [isRestored, setIsRestored] = useState(false);
  useEffect(() => {
    let unsubscribe = () => {};
    let isMounted = true;
    withTimeLimit(persistQueryClientRestore(persistence), RESTORE_LIMIT_MS)
      .catch(() => {})
      .then(() => {
        if (!isMounted) return;
        // Both windows have one store, and the launcher soon forgets what only the pages show.
        if (!getIsLauncher()) unsubscribe = persistQueryClientSubscribe(persistence);
        setIsRestored(true);
      });
    return () => {
      isMounted = false;
      unsubscribe();
    };
  }, []);
  return <QueryClientProvider client={queryClient}>{isRestored && children}</QueryClientProvider>;
}
