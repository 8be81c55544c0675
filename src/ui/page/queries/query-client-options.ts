import type { DefaultOptions, DehydrateOptions } from '@tanstack/react-query';
import { apiErrorTag, isApiResponseError } from '#api/api-response-error.ts';
import { isRecord } from '#mesh/is-record.ts';

const minuteMs = 60_000;

/** How pages keep the answers of the cloud. */
export const queryClientDefaults: DefaultOptions = {
  queries: {
    staleTime: 20 * minuteMs,
    gcTime: 10 * minuteMs,
    retry: (failureCount, error) => failureCount < 3 && !isClientError(error),
  },
  mutations: { retry: false },
};

/** What of it they find again after a restart, together with `createQueryPersister`. */
export const queryPersistence = {
  maxAge: 7 * 24 * 60 * minuteMs,
  dehydrateOptions: {
    shouldDehydrateQuery: ({ state, meta }) =>
      state.status === 'success' &&
      state.data !== undefined &&
      (meta?.persistent === true || isMarked(state.fetchMeta)),
    shouldDehydrateMutation: () => false,
  } satisfies DehydrateOptions,
};

/** The cloud would answer the same again. */
export function isClientError(error: unknown): boolean {
  const status = isRecord(error) ? Number(error.status) : 0;
  return status >= 400 && status <= 499 && !hasSignInRunOut(error);
}

/** It is renewed as soon as the cloud has said so, but whoever was refused has to ask again. */
function hasSignInRunOut(error: unknown): boolean {
  const tag = isApiResponseError(error) ? apiErrorTag(error.error) : undefined;
  return tag === 'expired_access_token' || tag === 'invalid_access_token';
}

/** Queries that were restored have lost the metadata that their code gives them. */
function isMarked(fetchMeta: unknown): boolean {
  return isRecord(fetchMeta) && fetchMeta.persistent === true;
}
