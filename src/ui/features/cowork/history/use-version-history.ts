/*
 * Loads the history in two steps: first the checkpoints of the session, then the changes between
 * the selected checkpoint and the one before it. The changes become two trees, memoized so that
 * they stay the same objects until other changes arrive. The selection is kept as a timestamp,
 * which is also part of the key of the second query, so selecting another state loads its changes.
 */
import { useQuery } from '@tanstack/react-query';
import { useMemo, useState } from 'react';
import { MaxPagesReachedError } from '#chat-model/cowork/max-pages-reached-error.ts';
import { getp } from '#mesh/services.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { noted } from '../page/report.ts';
import { buildVersionTrees, type Checkpoint, toCheckpoints } from './checkpoints.ts';

/** Each look at the history begins anew, and nothing moves in it meanwhile. */
const once = { staleTime: Number.POSITIVE_INFINITY, gcTime: 0, retry: false };

/** The states of a session's folder, and what has changed up to the one that is selected. */
export function useVersionHistory(session: CoworkSession) {
  const { id, rootDirectory } = session;
  const checkpoints = useQuery({
    queryKey: ['cowork-checkpoints', id],
    queryFn: () => noted(readCheckpoints(session), 'Failed to load version history timestamps'),
    ...once,
  });
  const [selectedUs, setSelectedUs] = useState<number>();
  const all = checkpoints.data ?? [];
  // The newest state stands in until one is selected; with no checkpoints this is undefined and
  // the second query stays off.
  const selected = all.find(({ timestampUs }) => timestampUs === selectedUs) ?? all[0];

  const changes = useQuery({
    queryKey: ['cowork-changes', id, selected?.timestampUs],
    // Null is an answer here and means too many changes, while undefined means that none has been
    // loaded.
    queryFn: () =>
      selected ? noted(readChanges(id, selected), 'Version history changes load failed') : null,
    enabled: selected !== undefined && selected.type !== 'start',
    ...once,
  });
  const trees = useMemo(
    () => buildVersionTrees(changes.data ?? [], rootDirectory),
    [changes.data, rootDirectory],
  );
  return {
    checkpoints: all,
    selected,
    select: setSelectedUs,
    trees,
    hasTooMany: changes.data === null,
    isLoading: checkpoints.isFetching || changes.isFetching,
    isError: checkpoints.isError || changes.isError,
    retry() {
      for (const query of [checkpoints, changes]) if (query.isError) void query.refetch();
    },
  };
}

async function readCheckpoints({ id, createdAt }: CoworkSession): Promise<Checkpoint[]> {
  const agent = getp('cowork-agent');
  const finishedUs = await agent.versionHistoryGetTimestamps(id);
  const nowUs = Date.now() * 1000;
  const last = finishedUs.at(-1);
  // With a last turn at 3_000_000 and now at 9_000_000, this asks for what changed between the
  // two. Without a finished turn there is nothing to ask, and toCheckpoints adds the state of now
  // anyway.
  const since =
    last !== undefined && nowUs > last
      ? await readChanges(id, { timestampUs: nowUs, previousTimestampUs: last })
      : [];
  // Null, for too many changes, counts as changed too, because undefined is not 0.
  return toCheckpoints({ createdAt, finishedUs, nowUs, hasChangedSince: since?.length !== 0 });
}

/** Null when there are more than can be shown. */
async function readChanges(
  sessionId: string,
  { timestampUs, previousTimestampUs }: Omit<Checkpoint, 'type'>,
) {
  try {
    return await getp('cowork-agent').versionHistoryListChanges(
      sessionId,
      timestampUs,
      previousTimestampUs,
    );
  } catch (error) {
    if (error instanceof MaxPagesReachedError) return null;
    throw error;
  }
}
