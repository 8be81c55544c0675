/*
 * Translates between a reference to an agent's run and the client context that a conversation
 * carries. The ids travel as JSON text in `clientScenarioId`, and `clientScenario` marks that text
 * as a run's. Reading accepts whatever it finds and gives undefined when the mark or the app's id
 * is missing.
 */
import { isRecord } from '#mesh/is-record.ts';
import type { ClientContext } from './conversation.ts';

/** Which run of an agent a conversation holds. */
export interface AgentRunReference {
  appId: string;
  versionId?: string;
  runId?: string;
}

/**
 * Written and compared here: with another value, conversations marked before would no longer be
 * read as runs.
 */
const scenario = 'agentic_app';

/** Undefined for a conversation that holds no run. */
export function readAgentRun(context: ClientContext | undefined): AgentRunReference | undefined {
  if (context?.clientScenario !== scenario) return undefined;
  const { app_id, version_id, run_id } = parse(context.clientScenarioId) ?? {};
  if (typeof app_id !== 'string' || !app_id) return undefined;
  // An id that is missing, empty or not a string leaves its key out altogether: app "x" with run
  // "r" alone gives `appId` and `runId`, without `versionId`.
  return {
    appId: app_id,
    ...(typeof version_id === 'string' && version_id && { versionId: version_id }),
    ...(typeof run_id === 'string' && run_id && { runId: run_id }),
  };
}

/** What marks a conversation as a run. */
export function createAgentRunContext({
  appId,
  versionId = '',
  runId = '',
}: AgentRunReference): ClientContext {
  return {
    timezone: Intl.DateTimeFormat().resolvedOptions().timeZone,
    clientScenario: scenario,
    clientScenarioId: JSON.stringify({ app_id: appId, version_id: versionId, run_id: runId }),
  };
}

/**
 * Text that isn't JSON gives undefined instead of an error, as does JSON that isn't a record.
 */
function parse(text = ''): Record<string, unknown> | undefined {
  try {
    const value: unknown = JSON.parse(text);
    return isRecord(value) ? value : undefined;
  } catch {
    return undefined;
  }
}
