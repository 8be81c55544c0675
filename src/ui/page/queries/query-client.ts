import { QueryClient } from '@tanstack/react-query';
import { queryClientDefaults } from './query-client-options.ts';

/** Keeps the answers of the cloud for all pages of this window. */
export const queryClient = new QueryClient({ defaultOptions: queryClientDefaults });
