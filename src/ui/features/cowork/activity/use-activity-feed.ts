/*
 * Keeps the activities of a folder in a query that refetches at an interval. The first fetch reads
 * several pages by cursor; later ones read just the newest page and put it before what the cache
 * holds. Both paths drop copies by the same key that the rows use in React.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { getp } from '#mesh/services.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import type { CoworkActivity } from '#services/cowork-agent/contract.ts';
import { pollIntervalsAtom } from '../page/developer-switches.ts';
import { noted } from '../page/report.ts';

/** Pages of the first look. */
const mostPages = 5;
/** From the second look on. */
const mostActivities = 200;

/** What has happened in a folder, newest first. As long as somebody reads it, news come by themselves. */
export function useActivityFeed(path: string) {
  const client = useQueryClient();
  const queryKey = ['cowork-activity', path];
  // A developer's interval wins over the build's, even when it is 0, which turns the query off
  // altogether.
  const intervalMs =
    useAtomValue(pollIntervalsAtom)['activity-feed'] ?? buildSettings.coworkActivityPollMs;
  return useQuery({
    queryKey,
    queryFn() {
      // The cache decides between the two ways of loading. With a gcTime of 0 it is dropped once
      // nobody uses it, so opening the feed later starts with the full read.
      const known = client.getQueryData<CoworkActivity[]>(queryKey);
      return known
        ? noted(addNews(path, known), 'Failed to poll activities')
        : noted(readPages(path), 'Failed to load initial activities');
    },
    enabled: intervalMs > 0,
    refetchInterval: intervalMs,
    refetchOnWindowFocus: false,
    gcTime: 0,
    retry: false,
  });
}

export function activityKey({ timestampUs, name, opType }: CoworkActivity): string {
  return `${timestampUs}-${name}-${opType}`;
}

async function readPages(path: string): Promise<CoworkActivity[]> {
  const activities: CoworkActivity[] = [];
  let cursor: string | undefined;
  for (let count = 0; count < mostPages; count += 1) {
    const page = await getp('cowork-agent').activityFetch(path, 'past', cursor);
    activities.push(...page.activities);
    cursor = page.cursor;
    if (!page.hasMore || !cursor) break;
  }
  return withoutCopies(activities);
}

async function addNews(path: string, known: CoworkActivity[]): Promise<CoworkActivity[]> {
  const { activities } = await getp('cowork-agent').activityFetch(path, 'past');
  const all = withoutCopies([...activities, ...known]);
  // Without news the merge is as long as before and the known array stays. With 200 known and 3
  // new ones it has 203, and the 3 oldest fall off the end.
  return all.length > known.length ? all.slice(0, mostActivities) : known;
}

function withoutCopies(activities: readonly CoworkActivity[]): CoworkActivity[] {
  const byKey = new Map<string, CoworkActivity>();
  for (const activity of activities) {
    const key = activityKey(activity);
    // The first copy wins, so in a merge the freshly fetched one replaces the known one.
    if (!byKey.has(key)) byKey.set(key, activity);
  }
  return [...byKey.values()];
}
