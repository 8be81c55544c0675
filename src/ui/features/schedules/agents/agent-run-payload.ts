import { isRecord } from '#mesh/is-record.ts';

/** What a scheduled run of an agent starts with. */
export interface AgenticAppRunPayload {
  app_id: string;
  /** May be empty: the agent runs without a question. */
  input: string;
  run_type: 'RECURRING';
  version_id?: string;
  run_id?: string;
}

/** Fails for what is none. */
export function parseAgentRunPayload(payload: unknown): AgenticAppRunPayload {
  if (!isRecord(payload)) throw new Error('Agentic App schedule payload must be an object');
  const { app_id, input, version_id, run_id } = payload;
  if (typeof app_id !== 'string' || !app_id) {
    throw new Error('Agentic App schedule payload is missing app_id');
  }
  return {
    app_id,
    input: typeof input === 'string' ? input : '',
    run_type: 'RECURRING',
    ...(typeof version_id === 'string' && { version_id }),
    ...(typeof run_id === 'string' && { run_id }),
  };
}
