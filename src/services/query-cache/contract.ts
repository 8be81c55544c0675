import type { DehydratedState } from '@tanstack/react-query';

export interface PersistedQueryClient {
  buster: string;
  /** Milliseconds since the epoch. */
  timestamp: number;
  clientState: DehydratedState;
}

/** Answers of the cloud that pages find again after a restart. */
export interface QueryCacheService {
  persistClient(client: PersistedQueryClient): Promise<void>;
  restoreClient(): Promise<PersistedQueryClient | undefined>;
  removeClient(): Promise<void>;
  getQuery(queryKey: readonly unknown[]): Promise<unknown>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'query-cache': QueryCacheService;
  }
}
