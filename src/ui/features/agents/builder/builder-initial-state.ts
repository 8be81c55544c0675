/*
 * Turns the untyped state of a navigation into what the builder can start with: a prompt, its
 * sources and possibly a run to go on with. Fields of the wrong type are replaced by empty values
 * or left out, so that parsing doesn't throw on a state of another shape.
 */
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { ConversationMessage } from '#chat-model/conversation.ts';
import { isRecord } from '#mesh/is-record.ts';

/** What a navigation hands the builder. */
export interface BuilderInitialState {
  hasInitialState: boolean;
  initialPrompt: string;
  initialSources: ChatSource[];
  modifyRunSnapshot?: ModifyRunSnapshot;
}

/** A run that goes on in the preview, while its agent is changed. */
export interface ModifyRunSnapshot {
  appId: string;
  versionId?: string;
  runId?: string;
  serverConversationId?: string;
  messages: ConversationMessage[];
}

/**
 * A state of `{ initialPrompt: '' }` still counts as initial state, as the type decides and not
 * the content. A state with nothing but a snapshot yields `hasInitialState: false` along with the
 * snapshot, so the two have to be looked at separately.
 */
export function parseBuilderInitialState(state: unknown): BuilderInitialState {
  if (!isRecord(state)) return { hasInitialState: false, initialPrompt: '', initialSources: [] };
  const { initialPrompt, sources } = state;
  const snapshot = parseModifyRunSnapshot(state.modifyRunSnapshot);
  return {
    hasInitialState: typeof initialPrompt === 'string' || Array.isArray(sources),
    initialPrompt: typeof initialPrompt === 'string' ? initialPrompt : '',
    initialSources: Array.isArray(sources) ? sources : [],
    ...(snapshot && { modifyRunSnapshot: snapshot }),
  };
}

/**
 * The app id and the messages are required, and without either the whole snapshot is dropped. An
 * optional id of the wrong type costs only itself: its key is then absent, not present as
 * undefined.
 */
export function parseModifyRunSnapshot(value: unknown): ModifyRunSnapshot | undefined {
  if (!isRecord(value)) return undefined;
  const { appId, versionId, runId, serverConversationId, messages } = value;
  if (typeof appId !== 'string' || !Array.isArray(messages)) return undefined;
  return {
    appId,
    messages,
    ...(typeof versionId === 'string' && { versionId }),
    ...(typeof runId === 'string' && { runId }),
    ...(typeof serverConversationId === 'string' && { serverConversationId }),
  };
}
