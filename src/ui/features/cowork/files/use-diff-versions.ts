/*
 * Loads the revisions of a file and the texts of the two that are compared. The places are indexes
 * into the list, and a higher one lies further back. Each text waits until its revision is known,
 * and choosing or shifting only changes the places: new query keys then bring the texts.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { getp } from '#mesh/services.ts';
import type { FileRevision } from '#services/cowork-agent/contract.ts';
import { noted } from '../page/report.ts';
import { findMoved, type OpenedFile } from './find-moved.ts';

const mostRevisions = 100;
/** Bytes. */
const longestComparedFile = 10_000_000;

/** Two versions of a file, at first the last two. */
export function useDiffVersions(opened: OpenedFile) {
  const { id, path } = opened;
  const revisions = useQuery({
    queryKey: ['cowork-revisions', id, path],
    queryFn: () =>
      noted(
        findMoved(opened, (place) => getp('cowork-agent').fileListRevisions(place, mostRevisions)),
        'Diff revisions error',
      ),
    // Each look at the changes begins with the newest.
    gcTime: 0,
  });
  const all = revisions.data ?? [];
  const [chosen, setChosen] = useState<{ left: number; right: number }>();
  // With one revision both places are 0, and it is compared with itself. With none, left is -1 and
  // neither place finds a revision, so no text is read.
  const places = chosen ?? { left: Math.min(1, all.length - 1), right: 0 };
  const [left, right] = [all[places.left], all[places.right]];
  // One version that is too long keeps both from being read, as there would be nothing to compare
  // it with.
  const isTooLong = [left, right].some((it) => it && it.size > longestComparedFile);
  const oldText = useRevisionText(path, isTooLong ? undefined : left);
  const newText = useRevisionText(path, isTooLong ? undefined : right);
  // Both places must stay in the list. With 5 revisions and places 1 and 0, a count of 3 gives 4
  // and 3 and fits; 4 gives 5 and 4 and doesn't, nor does -1 with 0 and -1.
  const canShift = (count: number) =>
    [places.left + count, places.right + count].every((place) => place in all);

  return {
    revisions: all,
    places,
    choose: setChosen,
    canShift,
    /** @param count so many versions back, or forward when it is negative. */
    shift(count: number) {
      if (canShift(count)) setChosen({ left: places.left + count, right: places.right + count });
    },
    isTooLong,
    isError: revisions.isError || oldText.isError || newText.isError,
    // Only what has failed is asked for again.
    retry() {
      for (const query of [revisions, oldText, newText]) if (query.isError) void query.refetch();
    },
    /** Both versions. Undefined until they have been read. */
    texts:
      revisions.data?.length === 0
        ? { old: '', new: '' }
        : oldText.data !== undefined && newText.data !== undefined
          ? { old: oldText.data, new: newText.data }
          : undefined,
  };
}

/** A revision never changes. */
function useRevisionText(path: string, revision: FileRevision | undefined) {
  return useQuery({
    queryKey: ['cowork-revision-text', path, revision?.rev],
    queryFn: () =>
      noted(getp('cowork-agent').fileReadText(path, revision?.rev), 'Diff content error'),
    enabled: revision !== undefined,
    staleTime: Number.POSITIVE_INFINITY,
  });
}
