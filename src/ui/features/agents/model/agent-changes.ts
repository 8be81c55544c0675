import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useCallback } from 'react';
import { getp } from '#mesh/services.ts';
import type { AgenticApp, AgentLooks } from '#services/agentic-apps/contract.ts';
import { startAgentSchedules } from '#ui/features/schedules/entry.ts';
import { agenticAppKey, agenticAppsListKey, invalidateAgenticAppQueries } from './agent-queries.ts';

const agents = getp('agentic-apps');

export function useCreateAgenticApp() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (looks: Partial<AgentLooks>) => agents.createApp(looks),
    onSuccess: () => client.invalidateQueries({ queryKey: agenticAppsListKey }),
  });
}

export interface AgentUpdate extends Partial<AgentLooks> {
  appId: string;
}

export function useUpdateAgenticApp() {
  const client = useQueryClient();
  const { mutateAsync: updateAgenticApp, ...mutation } = useMutation({
    mutationFn: ({ appId, ...changes }: AgentUpdate) => agents.updateApp(appId, changes),
    onSuccess: ({ appId }) => invalidateAgenticAppQueries(client, [appId]),
  });
  return { ...mutation, updateAgenticApp };
}

/** Versions with which an agent was to be published for the first time. Its schedules wait until that is known. */
const firstVersions = new Set<string>();

/** Takes the id of a version. */
export function usePublishAgenticAppVersion() {
  const client = useQueryClient();
  const { mutateAsync: publishAgenticAppVersion, ...mutation } = useMutation({
    async mutationFn(versionId: string) {
      // Read first: a page that asks again meanwhile knows it as published already.
      const drafts = client
        .getQueriesData<AgenticApp>({ queryKey: agenticAppKey().slice(0, 2) })
        .flatMap(([, app]) => (app && !app.publishedVersionId ? app : []));
      if (drafts.some(({ latestVersionId }) => latestVersionId === versionId)) {
        firstVersions.add(versionId);
      }
      const app = await agents.publishAppVersion(versionId);
      // The cloud may have published it at an earlier try, whose answer was lost.
      const wasTried = firstVersions.delete(versionId);
      if (wasTried || drafts.some(({ appId }) => appId === app.appId)) {
        await startAgentSchedules(client, app.appId);
      }
      return app;
    },
    onSuccess: ({ appId }) =>
      invalidateAgenticAppQueries(client, [appId], { includeVersions: true }),
  });
  return { ...mutation, publishAgenticAppVersion };
}

/** Takes the id of an agent, which is gone from the lists at once. */
export function useDeleteAgenticApp() {
  const client = useQueryClient();
  return useMutation({
    mutationFn: (appId: string) => agents.deleteApp(appId),
    async onSuccess(_, appId) {
      client.removeQueries({ queryKey: agenticAppKey(appId) });
      await client.invalidateQueries({ queryKey: agenticAppsListKey });
    },
  });
}

/** For after a turn of building, which the cloud has carried out without this page's queries. */
export function useInvalidateAgenticApps(): (appIds: readonly string[]) => void {
  const client = useQueryClient();
  return useCallback(
    (appIds) => {
      void invalidateAgenticAppQueries(client, appIds, {
        includeVersions: true,
        includeHistory: true,
      });
    },
    [client],
  );
}
