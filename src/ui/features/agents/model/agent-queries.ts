import { type QueryClient, useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { isRefused } from './is-refused.ts';

const agents = getp('agentic-apps');

export const agenticAppsListKey = ['agenticApps', 'list'] as const;
export const agenticAppKey = (appId = '') => ['agenticApps', 'app', appId] as const;
export const agenticAppVersionsKey = (appId = '') => ['agenticApps', 'versions', appId] as const;
export const agenticAppHistoryKey = (appId = '') => ['agenticApps', 'history', appId] as const;
export const agenticAppVersionKey = (versionId = '') =>
  ['agenticApps', 'version', versionId] as const;

/** The user's agents, those shared with them and the company's; `listScope` tells which is which. */
export function useAgenticApps() {
  return useQuery({
    queryKey: agenticAppsListKey,
    queryFn: () => agents.listApps(),
    staleTime: 30_000,
    // Nothing tells of agents that colleagues share or take back.
    refetchInterval: 60_000,
    refetchOnWindowFocus: false,
    meta: { persistent: true },
  });
}

export function useAgenticApp(appId?: string) {
  return useQuery({
    queryKey: agenticAppKey(appId),
    queryFn: () => agents.getApp(required(appId, 'appId')),
    enabled: Boolean(appId),
    // The agent's owner decides at any time what others may do with it. Whoever loses it under their hands can go on
    // as soon as they have it back.
    staleTime: 0,
    refetchInterval: ({ state }) => state.data !== undefined && isRefused(state.error) && 10_000,
    meta: { persistent: true },
  });
}

/** The newest one first. */
export function useAgenticAppVersions(appId?: string) {
  return useQuery({
    queryKey: agenticAppVersionsKey(appId),
    queryFn: () => agents.listAppVersions(required(appId, 'appId')),
    enabled: Boolean(appId),
    meta: { persistent: true },
  });
}

/** A version with its instructions, which never change. */
export function useAgenticAppVersionDebug(versionId?: string) {
  return useQuery({
    queryKey: agenticAppVersionKey(versionId),
    queryFn: () => agents.getAppVersion(required(versionId, 'versionId'), true),
    enabled: Boolean(versionId),
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnWindowFocus: false,
    meta: { persistent: true },
  });
}

/** The chat in which an agent was built. Its messages have dates, which a restart would turn into texts. */
export function useAgenticAppHistory(appId?: string) {
  return useQuery({
    queryKey: agenticAppHistoryKey(appId),
    queryFn: () => agents.getBuildAppConversationHistory(required(appId, 'appId')),
    enabled: Boolean(appId),
    // A turn that this window hasn't begun grows in the cloud alone.
    refetchInterval: ({ state }) => (state.data?.isBuilding ? buildingPaceMs : false),
    // Colleagues may have talked to the builder since.
    refetchOnMount: 'always',
    staleTime: Number.POSITIVE_INFINITY,
    refetchOnWindowFocus: false,
  });
}

const buildingPaceMs = 1000;

export interface InvalidationOptions {
  includeVersions?: boolean;
  includeHistory?: boolean;
}

/** Makes all pages ask anew for these agents and for the list. Resolves when those shown have done so. */
export async function invalidateAgenticAppQueries(
  client: QueryClient,
  appIds: readonly string[],
  { includeVersions, includeHistory }: InvalidationOptions = {},
): Promise<void> {
  const ids = new Set(appIds.filter(Boolean));
  if (ids.size === 0) return;
  const keys = [...ids].flatMap((id) => [
    agenticAppKey(id),
    ...(includeVersions ? [agenticAppVersionsKey(id)] : []),
    ...(includeHistory ? [agenticAppHistoryKey(id)] : []),
  ]);
  await Promise.all(
    [agenticAppsListKey, ...keys].map((queryKey) => client.invalidateQueries({ queryKey })),
  );
}

function required(id: string | undefined, name: string): string {
  if (!id) throw new Error(`${name} is required`);
  return id;
}
