import {
  type DefaultOptions,
  QueryClient,
  type QueryKey,
  queryOptions,
  skipToken,
  type UseQueryOptions,
  type UseQueryResult,
  useQuery,
} from '@tanstack/react-query';
import { isRecord } from '#mesh/is-record.ts';
import { countRequest } from '../logging/painting/network-idle.ts';

const minuteMs = 60_000;

const defaults: DefaultOptions = {
  queries: {
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 10 * minuteMs,
    // A cloud on this machine answers without a network, too.
    networkMode: 'always',
    retry: (failures, error) => failures < 2 && isPassing(error),
    refetchOnWindowFocus: false,
    refetchOnReconnect: false,
  },
};

/** Of all viewers of this window. Nothing of it is kept on the disk: addresses in it end. */
export const viewerQueryClient = new QueryClient({ defaultOptions: defaults });

type CacheOptions<Data> = Partial<
  Pick<
    UseQueryOptions<Data>,
    'enabled' | 'staleTime' | 'gcTime' | 'retry' | 'refetchInterval' | 'refetchOnWindowFocus'
  >
>;

export interface ViewerQueryDefinition<Argument, Data> {
  /**
   * What all its keys begin with: "apiv2" and a route of the cloud ("files:get_file_content_metadata"), or
   * "custom" and a name.
   */
  queryRouteFilter: readonly ['apiv2' | 'custom', string];
  /** What of the argument tells one query from another; the rest only helps to answer it. */
  getQueryKey: (argument: Argument) => QueryKey;
  queryFn: (argument: Argument) => Promise<Data>;
  options?: CacheOptions<Data>;
}

/** A query of the viewer, and all that can be done with what it has answered. */
export function createViewerQuery<Argument, Data>({
  queryRouteFilter,
  getQueryKey: identify,
  queryFn,
  options: defaultOptions,
}: ViewerQueryDefinition<Argument, Data>) {
  const client = viewerQueryClient;
  const getQueryKey = (argument: Argument): QueryKey => [
    ...queryRouteFilter,
    ...identify(argument),
  ];
  const optionsFor = (argument: Argument, options?: CacheOptions<Data>) =>
    queryOptions<Data>({
      ...defaultOptions,
      ...options,
      queryKey: getQueryKey(argument),
      queryFn: () => countRequest(queryFn(argument)),
    });
  /** Without an argument, the filter finds all queries of the definition. */
  const filter = (argument?: Argument) => ({
    queryKey: argument === undefined ? queryRouteFilter : getQueryKey(argument),
  });

  return {
    queryRouteFilter,
    getQueryKey,
    queryFn,
    /** Without an argument it waits for one: the result is "pending" and nothing is asked. */
    useQuery: (
      argument: Argument | undefined,
      options?: CacheOptions<Data>,
    ): UseQueryResult<Data> =>
      useQuery<Data>(
        argument === undefined
          ? { queryKey: [...queryRouteFilter, 'none'], queryFn: skipToken }
          : optionsFor(argument, options),
        client,
      ),
    fetchQuery: (argument: Argument, options?: CacheOptions<Data>) =>
      client.fetchQuery(optionsFor(argument, options)),
    /** Never fails. */
    prefetchQuery: (argument: Argument, options?: CacheOptions<Data>) =>
      client.prefetchQuery(optionsFor(argument, options)),
    getQueryData: (argument: Argument) => client.getQueryData<Data>(getQueryKey(argument)),
    setQueryData: (argument: Argument, data: Data) =>
      client.setQueryData<Data>(getQueryKey(argument), () => data),
    invalidateQueries: (argument?: Argument) => client.invalidateQueries(filter(argument)),
    refetchQueries: (argument?: Argument) => client.refetchQueries(filter(argument)),
    removeQueries: (argument?: Argument) => client.removeQueries(filter(argument)),
    cancelQueries: (argument?: Argument) => client.cancelQueries(filter(argument)),
  };
}

export type ViewerQuery<Argument, Data> = ReturnType<typeof createViewerQuery<Argument, Data>>;

/** Servers that are busy answer a moment later; what they refuse, they refuse again. */
function isPassing(error: unknown): boolean {
  if (!isRecord(error)) return false;
  const status = Number(error.statusCode ?? error.status);
  return status >= 500 && status <= 599;
}
