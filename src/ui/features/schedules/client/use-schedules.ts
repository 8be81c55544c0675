import {
  type QueryClient,
  type QueryKey,
  useMutation,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query';
import type { AgentSchedule, ScheduleChanges } from '../model/schedule.ts';
import { createScheduleOnce } from './create-once.ts';
import {
  applyScheduleChanges,
  deleteSchedule,
  listSchedules,
  type ScheduleApiConfig,
} from './schedule-api.ts';

export interface ScheduleList<Payload> {
  apiConfig: ScheduleApiConfig<Payload>;
  /** The key under which the page keeps the list. */
  queryKey: QueryKey;
}

/** The user's schedules in one collection. */
export function useScheduleList<Payload>(
  { apiConfig, queryKey }: ScheduleList<Payload>,
  { enabled = true } = {},
) {
  return useQuery({
    queryKey,
    queryFn: () => listSchedules(apiConfig),
    enabled,
    // Other machines, and who builds an agent, change it as well: no hour may stand here that isn't so any more.
    staleTime: 0,
    refetchInterval: 60_000,
    // A change that fails is taken back only where its very values still stand.
    structuralSharing: false,
  });
}

export function useCreateScheduleMutation<Payload>({ apiConfig, queryKey }: ScheduleList<Payload>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (schedule: Omit<AgentSchedule<Payload>, 'id' | 'collection'>) =>
      createScheduleOnce(apiConfig, schedule, client.getQueryData(queryKey) ?? []),
    async onSuccess(created) {
      await client.cancelQueries({ queryKey });
      client.setQueryData<AgentSchedule<Payload>[]>(
        queryKey,
        (list) => list && [...list.filter(({ id }) => id !== created.id), created],
      );
      void client.invalidateQueries({ queryKey });
    },
  });
}

/** Takes the id of a schedule. */
export function useDeleteScheduleMutation({ queryKey }: Pick<ScheduleList<unknown>, 'queryKey'>) {
  const client = useQueryClient();
  return useMutation({
    mutationFn: deleteSchedule,
    async onSuccess(_, deletedId) {
      await client.cancelQueries({ queryKey });
      client.setQueryData<AgentSchedule[]>(queryKey, (list) =>
        list?.filter(({ id }) => id !== deletedId),
      );
      void client.invalidateQueries({ queryKey });
    },
  });
}

interface ScheduleUpdate<Payload> {
  scheduleId: string;
  changes: ScheduleChanges<Payload>;
}

/**
 * Shows a change at once. When the cloud refuses it, only what still is as the change has made it goes back:
 * a later change, or what the cloud has said meanwhile, stays.
 */
export function useUpdateScheduleMutation<Payload>({ apiConfig, queryKey }: ScheduleList<Payload>) {
  const client = useQueryClient();
  const mutationKey = ['updateSchedule', ...queryKey];
  return useMutation({
    mutationKey,
    mutationFn: ({ scheduleId, changes }: ScheduleUpdate<Payload>) =>
      applyScheduleChanges(apiConfig, scheduleId, changes),
    async onMutate({ scheduleId, changes }) {
      if (Object.keys(changes).length === 0) return undefined;
      await client.cancelQueries({ queryKey });
      let previous: AgentSchedule<Payload> | undefined;
      changeCached<Payload>(client, queryKey, scheduleId, (item) => {
        previous = item;
        return { ...item, ...changes };
      });
      return previous;
    },
    onError(_, { scheduleId, changes }, previous) {
      if (previous) {
        changeCached<Payload>(client, queryKey, scheduleId, (item) => ({
          ...item,
          ...(item.schedule === changes.schedule && { schedule: previous.schedule }),
          ...(item.paused === changes.paused && { paused: previous.paused }),
          ...(item.payload === changes.payload && { payload: previous.payload }),
        }));
      }
      void settle(client, queryKey, mutationKey);
    },
    onSuccess(result, { changes }) {
      if (!result) return;
      changeCached<Payload>(client, queryKey, result.id, (item) => ({
        ...item,
        ...(changes.schedule && { schedule: result.schedule }),
        ...(changes.paused !== undefined && { paused: result.paused }),
        ...(changes.payload !== undefined && { payload: result.payload }),
      }));
      void settle(client, queryKey, mutationKey);
    },
  });
}

/** The last of several changes asks the cloud; an earlier answer would show the others undone. */
async function settle(client: QueryClient, queryKey: QueryKey, mutationKey: QueryKey) {
  if (client.isMutating({ mutationKey }) > 1) return;
  await client.invalidateQueries({ queryKey });
}

function changeCached<Payload>(
  client: QueryClient,
  queryKey: QueryKey,
  id: string,
  change: (item: AgentSchedule<Payload>) => AgentSchedule<Payload>,
): void {
  client.setQueryData<AgentSchedule<Payload>[]>(queryKey, (list) =>
    list?.map((item) => (item.id === id ? change(item) : item)),
  );
}
