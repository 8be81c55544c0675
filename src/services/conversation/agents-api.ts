import type { AgenticAppRecord } from '#api/records/agent.ts';
import { getp } from '#mesh/services.ts';
import type { WorkflowAgent } from './contract.ts';

const cloud = getp('hvk-api');

/**
 * Workflow agents among the agents that the cloud runs. It knows how they look; how they work stays in
 * the form that this machine has.
 */
export const agentsApi = {
  /** @param known what this machine has of it. */
  async fetch(id: string, known?: WorkflowAgent): Promise<Partial<WorkflowAgent> | undefined> {
    const { app } = (await cloud.callApiV2('contextEngineAgenticAppsGetApp', {
      app_id: known?.dataId ?? id,
    })) as { app?: AgenticAppRecord };
    return app && { ...known, id, ...describe(app) };
  },

  async save(agent: WorkflowAgent): Promise<WorkflowAgent> {
    const looks = {
      title: agent.name,
      summary: agent.description,
      ...(agent.icon && { icon: agent.icon }),
      color_index: Number(agent.theme) || 0,
    };
    const { app } = agent.dataId
      ? await cloud.callApiV2('contextEngineAgenticAppsUpdateApp', {
          app_id: agent.dataId,
          ...looks,
        })
      : await cloud.callApiV2('contextEngineAgenticAppsCreateApp', looks);
    // Without the cloud's id, the next change would make a second agent.
    if (!app) throw new Error('The cloud has not told what it has kept of the agent');
    return { ...agent, ...describe(app) };
  },

  async delete({ id, dataId = id }: WorkflowAgent): Promise<void> {
    await cloud.callApiV2('contextEngineAgenticAppsDeleteApp', { app_id: dataId });
  },
};

function describe(app: AgenticAppRecord): Partial<WorkflowAgent> {
  return {
    ...(app.app_id && { dataId: app.app_id }),
    name: app.title ?? '',
    description: app.summary ?? '',
    icon: app.icon ?? '',
    theme: String(app.color_index ?? 0),
    ...(app.updated_at_ms && { updatedAtMs: Number(app.updated_at_ms) }),
  };
}
