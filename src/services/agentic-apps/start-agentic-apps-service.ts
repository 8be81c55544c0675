/*
 * Provides the agentic apps service. Most methods make one call to the cloud's API and turn its
 * snake_case answer into the contract's records, while building, running, attachments and sharing
 * come from their own modules. An answer that lacks its main record becomes an error through
 * required; missing lists become empty ones. Failures of the calls themselves reach the caller.
 */
import type { AgenticAppRunRecord } from '#api/records/agent.ts';
import { readAgentRun } from '#chat-model/agent-run-context.ts';
import { createConversationServerClient } from '#chat-model/server-client.ts';
import { getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  toAgenticApp,
  toAgenticAppRun,
  toAgenticAppVersion,
  toBuildHistory,
} from './app-records.ts';
import { updateAppAttachment } from './attachments.ts';
import { buildApp, buildAppStream } from './build-app.ts';
import type { AgenticApp, AgenticAppsService, AgentListScope, AgentLooks } from './contract.ts';
import { runApp } from './run-app.ts';
import { listAppShareMembers, shareApp } from './sharing.ts';

const log = tagged('service-agentic-apps');
/**
 * Taken once as the module loads, and shared by the methods and the conversation client below.
 */
const cloud = getp('hvk-api');
const conversations = createConversationServerClient(cloud.callApiV2);

/**
 * The service constant stands further down, which works because this function runs only after the
 * whole module has been evaluated.
 */
export function startAgenticAppsService(): Readonly<AgenticAppsService> {
  return provide('agentic-apps', service, { dependencies: ['hvk-api'] });
}

const service: AgenticAppsService = {
  buildApp,
  buildAppStream,
  runApp,
  updateAppAttachment,
  listAppShareMembers,
  shareApp,

  async listApps() {
    // The scopes are asked at the same time, yet the result keeps their order: own, shared,
    // company. If one call fails, the whole list fails. An app that two scopes return appears
    // twice, each time with its own scope.
    const lists = await Promise.all(listScopes.map(listAppsIn));
    return lists.flat();
  },

  async getApp(appId) {
    const answer = await cloud.callApiV2('contextEngineAgenticAppsGetApp', { app_id: appId });
    // The conversation id and project name stand beside the app in the answer, so they are handed
    // over separately.
    return toAgenticApp(
      required(answer.app, `GetApp returned empty response for appId: ${appId}`),
      {
        conversationId: answer.conversation_id,
        braintrustProjectName: answer.braintrust_project_name,
      },
    );
  },

  // Title and summary are always sent, if need be as empty text; the other looks only when given.
  async createApp({ title = '', summary = '', ...others } = {}) {
    log.infoLocal('Creating app via AgenticApps API');
    const { app } = await cloud.callApiV2('contextEngineAgenticAppsCreateApp', {
      title,
      summary,
      ...toLooksJson(others),
    });
    return toAgenticApp(required(app, 'CreateApp response missing app'));
  },

  async updateApp(appId, changes) {
    log.infoLocal('Updating app via AgenticApps API', { appId });
    // Only the fields that the caller names are sent. An empty title counts as named.
    const { app } = await cloud.callApiV2('contextEngineAgenticAppsUpdateApp', {
      app_id: appId,
      ...toLooksJson(changes),
    });
    return toAgenticApp(required(app, `UpdateApp returned empty response for appId: ${appId}`));
  },

  async deleteApp(appId) {
    await cloud.callApiV2('contextEngineAgenticAppsDeleteApp', { app_id: appId });
  },

  async listAppVersions(appId) {
    const { versions = [] } = await cloud.callApiV2('contextEngineAgenticAppsListAppVersions', {
      app_id: appId,
    });
    // The arrow keeps the index that map passes from landing in the second parameter, which takes
    // a system prompt.
    return versions.map((version) => toAgenticAppVersion(version));
  },

  async getAppVersion(versionId, debug = false) {
    log.infoLocal('Getting app version via AgenticApps API', { versionId });
    const answer = await cloud.callApiV2('contextEngineAgenticAppsGetAppVersion', {
      version_id: versionId,
      ...(debug && { debug }),
    });
    // The system prompt is handed on only when debug was asked for.
    return toAgenticAppVersion(
      required(answer.version, `GetAppVersion returned empty response for versionId: ${versionId}`),
      debug ? answer.debug_info?.system_prompt : undefined,
    );
  },

  async publishAppVersion(versionId) {
    const { app } = await cloud.callApiV2('contextEngineAgenticAppsPublishAppVersion', {
      version_id: versionId,
    });
    return toAgenticApp(required(app, 'PublishAppVersion response missing app'));
  },

  async getBuildAppConversationHistory(appId) {
    return toBuildHistory(
      await cloud.callApiV2('contextEngineAgenticAppsGetBuildAppConversationHistory', {
        app_id: appId,
      }),
    );
  },

  async listAppRuns(appId, cursor) {
    return toRunPage(
      await cloud.callApiV2('contextEngineAgenticAppsListAppRuns', {
        app_id: appId,
        ...(cursor && { cursor }),
      }),
    );
  },

  async listRuns(cursor) {
    return toRunPage(
      await cloud.callApiV2('contextEngineAgenticAppsListRuns', { ...(cursor && { cursor }) }),
    );
  },

  async getAppRun(runId) {
    const { run } = await cloud.callApiV2('contextEngineAgenticAppsGetAppRun', { run_id: runId });
    return toAgenticAppRun(required(run, `GetAppRun returned empty response for runId: ${runId}`));
  },

  // Reads the metadata of conversations page by page and keeps those whose client context names
  // this app. Pages must be fetched in turn, since each cursor comes from the page before: three
  // pages take three calls, even if none of them holds a match.
  async listAgenticAppRunConversations(appId) {
    const found = [];
    let cursor: string | undefined;
    do {
      const page = await conversations.paginatedListMetadata(cursor);
      found.push(
        ...page.conversations.filter((it) => readAgentRun(it.clientContext)?.appId === appId),
      );
      cursor = page.cursor;
    } while (cursor);
    return found;
  },

  async deleteAppRun(runId) {
    await cloud.callApiV2('contextEngineAgenticAppsDeleteAppRun', { run_id: runId });
  },
};

const listScopes: readonly AgentListScope[] = ['own', 'shared', 'company'];

async function listAppsIn(listScope: AgentListScope): Promise<AgenticApp[]> {
  const { apps = [] } = await cloud.callApiV2('contextEngineAgenticAppsListApps', {
    list_scope: { '.tag': listScope },
  });
  return apps.map((app) => toAgenticApp(app, { listScope }));
}

/**
 * Compares with undefined rather than testing for truth, so that colour 0 and empty texts are
 * kept.
 */
function toLooksJson({ title, summary, icon, colorIndex }: Partial<AgentLooks>) {
  return {
    ...(title !== undefined && { title }),
    ...(summary !== undefined && { summary }),
    ...(icon !== undefined && { icon }),
    ...(colorIndex !== undefined && { color_index: colorIndex }),
  };
}

/**
 * The cursor is missing from the result when the cloud gives none, which tells the caller that no
 * page follows.
 */
function toRunPage({ runs = [], cursor }: { runs?: AgenticAppRunRecord[]; cursor?: string }) {
  return { runs: runs.map(toAgenticAppRun), ...(cursor && { cursor }) };
}

/**
 * Narrows the type as well, so callers can use the record without another check.
 */
function required<Value extends object>(value: Value | null | undefined, message: string): Value {
  if (!value) throw new Error(message);
  return value;
}
