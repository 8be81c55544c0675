import {
  type QueryClient,
  useInfiniteQuery,
  useMutation,
  useQueryClient,
} from '@tanstack/react-query';
import { useMemo } from 'react';
import { getp } from '#mesh/services.ts';
import type { RunPage } from '#services/agentic-apps/contract.ts';

const agents = getp('agentic-apps');

const runsKey = ['agenticAppRuns'] as const;
const allRunsKey = [...runsKey, 'all'] as const;
const appRunsKey = (appId = '') => [...runsKey, 'app', appId] as const;

/** The address of a run's page; without a run, of the page that begins one. */
export function agentRunPath(appId: string, runId?: string): string {
  const page = `/agents/${encodeURIComponent(appId)}/run`;
  return runId ? `${page}?runId=${encodeURIComponent(runId)}` : page;
}

/** The user's runs of one agent by pages, the newest first. */
export function useAgenticAppRuns(appId?: string) {
  return useRuns(appRunsKey(appId), (cursor) => agents.listAppRuns(appId ?? '', cursor), {
    enabled: Boolean(appId),
  });
}

/** The same for all agents. */
export function useAllAgenticAppRuns() {
  return useRuns(allRunsKey, (cursor) => agents.listRuns(cursor), { enabled: true });
}

/** Takes the id of a run. */
export function useDeleteAgenticAppRun(appId: string) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (runId: string) => agents.deleteAppRun(runId),
    onSuccess: () => invalidateAgentRuns(client, appId),
  });
}

/** After a run has begun, ended or gone. */
export async function invalidateAgentRuns(client: QueryClient, appId: string): Promise<void> {
  await Promise.all(
    [appRunsKey(appId), allRunsKey].map((queryKey) => client.invalidateQueries({ queryKey })),
  );
}

const runningIntervalMs = 10_000;
/** For each page of runs that was loaded: all of them are asked for anew. */
const idleIntervalMs = 30_000;

function hasRunningRun(pages: readonly RunPage[] = []): boolean {
  return pages.some(({ runs }) => runs.some(({ status }) => status === 'running'));
}

function useRuns(
  queryKey: readonly string[],
  getPage: (cursor?: string) => Promise<RunPage>,
  { enabled }: { enabled: boolean },
) {
  const query = useInfiniteQuery({
    queryKey,
    queryFn: ({ pageParam }) => getPage(pageParam),
    initialPageParam: undefined as string | undefined,
    getNextPageParam: ({ cursor }) => cursor,
    enabled,
    staleTime: 30_000,
    // A run shows what came of it as soon as it has ended. Nothing tells of those that schedules start.
    refetchInterval({ state: { data } }) {
      if (hasRunningRun(data?.pages)) return runningIntervalMs;
      return idleIntervalMs * Math.max(1, data?.pages.length ?? 0);
    },
  });
  const runs = useMemo(() => query.data?.pages.flatMap((page) => page.runs) ?? [], [query.data]);
  return { ...query, runs };
}
