/*
 * Keeps the user's agents in the local store and, depending on a feature flag, in the agents API
 * or as user data in the cloud. Form values become an agent through `readForm`: `setWorkflowAgent`
 * writes it locally, and `saveWorkflowAgent` then brings it to the cloud. Lists come from the
 * store and are loaded from the cloud only when it has none. Chat sources that agents refer to by
 * id are fetched and cached here as well.
 */
import { builtInAgents } from '#chat-model/built-in-agents.ts';
import {
  type ChatSource,
  getChatSourceUuid,
  toSearchResultSources,
} from '#chat-model/chat-source.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';
import { getCachedOrFetchFeatureValue } from '#runtime/flags/client.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  type AssistUserDataEntry,
  listAssistUserData,
} from '#services/assist-data/list-assist-user-data.ts';
import { saveAssistUserData } from '#services/assist-data/save-assist-user-data.ts';
import { agentsApi } from './agents-api.ts';
import type { ConversationService, WorkflowAgent, WorkflowValues } from './contract.ts';
import type { ConversationKvStore } from './conversation-kv-store.ts';

const log = tagged('service-conversation');
const cloud = getp('hvk-api');
const userDataType = 'workflow-agents';

/** The agent that is being made in a form: there to be tried, and in no list. */
const previewId = 'preview';

export type WorkflowAgents = Pick<
  ConversationService,
  | 'getWorkflowAgent'
  | 'setWorkflowAgent'
  | 'getWorkflowAgents'
  | 'saveWorkflowAgent'
  | 'deleteWorkflowAgent'
  | 'removeWorkflowAgentLocal'
  | 'loadApiWorkflowAgents'
  | 'getChatSourcesByIds'
>;

/** Where the user's own agents are kept. */
type AgentStorage = 'agents API' | 'user data' | 'none';

/** Agents that users build from a form, and the ones that the assistant brings along. */
export function createWorkflowAgents(store: ConversationKvStore): WorkflowAgents {
  // Callers read the session before their first `await`, so the write belongs to the sign-in under
  // which the work began, even if the cloud answers late.
  const keep = async (agent: WorkflowAgent, session: number) => {
    await store.update('agents', (agents) => ({ ...agents, [agent.id]: agent }), session);
    return agent;
  };
  const removeWorkflowAgentLocal = async (id: string) => {
    await store.update('agents', ({ [id]: _, ...others }) => others);
  };

  // Replaces all stored agents with what the cloud lists, so those deleted on another device
  // disappear here too.
  const loadFromUserData = dedupeConcurrentCalls(async (session: number) => {
    const [own, shared] = await Promise.all([
      listAssistUserData(userDataType, parseAgent, 'individual'),
      listAssistUserData(userDataType, parseAgent, 'team'),
    ]);
    const agents = [...own, ...shared];
    // When an id is both among the own and the shared agents, the shared one is stored, as it
    // comes later. The returned list has both.
    const byId = Object.fromEntries(agents.map((agent) => [agent.id, agent]));
    // The preview exists only on this machine, so it has to be carried over by hand.
    await store.update(
      'agents',
      ({ [previewId]: preview }) => (preview ? { ...byId, [previewId]: preview } : byId),
      session,
    );
    return agents;
  });

  const loadApiWorkflowAgents = async () => {
    const [storage, offered] = await Promise.all([findStorage(), findBuiltInAgents()]);
    // Only user data is loaded into the store. Otherwise just the built-in agents are returned,
    // and the store stays untouched.
    if (storage !== 'user data') return offered;
    return [...offered, ...(await loadFromUserData(store.session))];
  };

  const listStored = async () =>
    Object.values(await store.get('agents')).filter(({ id }) => id !== previewId);

  return {
    // Built-in agents need neither store nor cloud. An unknown id gives an empty object instead of
    // an error.
    async getWorkflowAgent(id) {
      const builtIn = builtInAgents.find(({ agent }) => agent.id === id);
      if (builtIn) return builtIn.agent;
      const known = (await store.get('agents'))[id];
      if ((await findStorage()) === 'agents API') return (await agentsApi.fetch(id, known)) ?? {};
      return known ?? {};
    },

    // Changes only the local copy; the cloud learns of it through `saveWorkflowAgent`.
    async setWorkflowAgent(id, values, sourceContents = []) {
      const account = await getp('vesk-auth').getCurrentAccount();
      const createdBy = {
        display_name: account?.name?.display_name ?? 'Unknown',
        profile_photo_url: account?.profile_photo_url,
        email: account?.email ?? 'unknown',
      };
      const now = Date.now();
      const agents = await store.update('agents', (stored) => {
        // The cloud key and the creation time survive an edit. Without `dataId`,
        // `deleteWorkflowAgent` would leave the user data entry in the cloud. A new agent gets
        // `now` for both times.
        const { dataId, createdAtMs = now } = stored[id] ?? {};
        const times = { createdAtMs, updatedAtMs: now };
        const agent = { ...readForm(values), id, dataId, sourceContents, createdBy, ...times };
        return { ...stored, [id]: agent };
      });
      log.debug(`Updated workflow values for agent: ${id}`);
      return agents[id] as WorkflowAgent;
    },

    // A preview alone counts as an empty store. After loading, the store is read again, since the
    // loaded result also contains the built-in agents, which aren't listed here.
    async getWorkflowAgents() {
      const stored = await listStored();
      if (stored.length > 0) return stored;
      await loadApiWorkflowAgents();
      return listStored();
    },

    async saveWorkflowAgent(agent) {
      const { session } = store;
      if ((await findStorage()) === 'agents API') {
        const saved = await keep(await agentsApi.save(agent), session);
        log.infoLocal('saved workflow agent via V3', saved.id);
        return saved;
      }
      log.infoLocal('Saving workflow agent to API...', agent.id);
      // Whatever isn't "private" is saved for the team.
      const access = agent.accessType === 'private' ? 'individual' : 'team';
      const dataId = await saveAssistUserData(userDataType, agent, access);
      // The key is stored with the agent, so that it can be deleted from the cloud later. If none
      // came back, the agent is returned as it was and not stored.
      const saved = dataId ? await keep({ ...agent, dataId }, session) : agent;
      log.infoLocal('saved workflow agent', agent.id);
      return saved;
    },

    // The cloud comes first: if it fails, the local copy remains and deleting can be tried again.
    // An agent outside the agents API without a `dataId` is only removed here.
    async deleteWorkflowAgent(agent) {
      const isInAgentsApi = (await findStorage()) === 'agents API';
      if (isInAgentsApi) await agentsApi.delete(agent);
      else if (agent.dataId) {
        await cloud.callApiV2('contextEngineAssistApiDeleteUserData', { data_id: agent.dataId });
      }
      await removeWorkflowAgentLocal(agent.id);
      log.infoLocal(isInAgentsApi ? 'deleted workflow agent via V3' : 'deleted workflow agent');
    },

    removeWorkflowAgentLocal,
    loadApiWorkflowAgents,

    // Cached sources come before fetched ones, whatever the order asked for: with only b cached,
    // a, b, c gives b first. If fetching fails, the cached ones are returned alone.
    async getChatSourcesByIds(uuids) {
      const { session } = store;
      const cache = await store.get('sources');
      const cached = uuids.flatMap((uuid) => cache[uuid] ?? []);
      const missing = uuids.filter((uuid) => !cache[uuid]);
      if (missing.length === 0) return cached;
      try {
        const fetched = await fetchSources(missing);
        // Sources without a uuid are returned too, but can't be cached, as there is no key to find
        // them by.
        const entries = fetched.flatMap((source) => {
          const uuid = getChatSourceUuid(source);
          return uuid ? [[uuid, source] as const] : [];
        });
        const added = Object.fromEntries(entries);
        await store.update('sources', (sources) => ({ ...sources, ...added }), session);
        return [...cached, ...fetched];
      } catch (error) {
        const message = 'failed to fetch and set newSources from nzqGetLinkMetadata';
        log.errorRemoteNoPii(message, error);
        return cached;
      }
    },
  };
}

async function fetchSources(uuids: readonly string[]): Promise<ChatSource[]> {
  const { results = [] } = await cloud.callApiV2('nzqGetLinkMetadata', {
    url_or_uuids: uuids.map((uuid) => ({ link_type: { '.tag': 'uuid', uuid } })),
    include_body: true,
  });
  return toSearchResultSources(results).map((source) => ({ ...source, inclusionType: 'scope' }));
}

/**
 * With 'none', `loadApiWorkflowAgents` skips the user data, but saving still goes there, because
 * `saveWorkflowAgent` only singles out the agents API.
 */
async function findStorage(): Promise<AgentStorage> {
  const mode = await getCachedOrFetchFeatureValue('vesk_assist_2025_03_11_workflow_agents_tool');
  if (mode === 'V3') return 'agents API';
  return mode === 'ON' || mode === 'V2' ? 'user data' : 'none';
}

async function findBuiltInAgents(): Promise<WorkflowAgent[]> {
  const values = await Promise.all(
    builtInAgents.map(({ flag }) => getCachedOrFetchFeatureValue(flag)),
  );
  // `Promise.all` keeps the order, so the value at an index belongs to the flag of the agent at
  // that index.
  return builtInAgents.flatMap(({ agent, isOffered }, index) =>
    isOffered(values[index]) ? agent : [],
  );
}

function parseAgent({ key, data }: AssistUserDataEntry): WorkflowAgent | undefined {
  try {
    const agent: unknown = JSON.parse(data);
    if (!isRecord(agent) || typeof agent.id !== 'string') throw new Error('It has no id');
    // The defaults of an empty form fill in fields that the entry lacks. The entry's key comes
    // last and so wins over a `dataId` within the data.
    return { ...readForm([]), ...agent, dataId: key } as WorkflowAgent;
  } catch (error) {
    log.errorRemoteNoPii('Failed to parse workflow agent data:', error);
    return undefined;
  }
}

/** What the steps of the form say; the last one is about the agent's looks. */
function readForm(workflow: WorkflowValues) {
  // The fallback also sets the expected type: a theme given as the number 3 becomes '0'. Arrays
  // are compared separately, because `typeof` calls them objects just like null; sources that are
  // null thus become an empty list.
  const value = <Value>(step: number, name: string, fallback: Value): Value => {
    const given = workflow[step]?.[name];
    return typeof given === typeof fallback && Array.isArray(given) === Array.isArray(fallback)
      ? (given as Value)
      : fallback;
  };
  return {
    type: value(1, 'type', 'auto'),
    model: value(2, 'base-model', ''),
    sources: value<WorkflowAgent['sources']>(4, 'sources', []),
    allowCustomSources: value(4, 'custom-sources', false),
    icon: value(5, 'icon', ''),
    theme: value(5, 'theme', '0'),
    name: value(5, 'name', ''),
    description: value(5, 'description', ''),
    accessType: value(5, 'publish', 'private'),
    workflow,
  };
}
