import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import {
  type DraftConfig,
  findMarkdownDraft,
  isMarkdownDraft,
  type MarkdownDraftArtifact,
} from '#chat-model/markdown-draft.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { ComposeSession } from '#services/compose/contract.ts';
import type { SelectionInputContext } from '#ui/features/editor/entry.ts';

/** One session while it is worked on. */
export interface AssistantState {
  currentSession: ComposeSession;
  /** What the user's next message is about. */
  inputContext?: SelectionInputContext | undefined;
  /** An answer is on its way. */
  isWaitingForResponse: boolean;
  /** What the assistant says that it is doing. */
  progressString?: string | undefined;
  showWorkflowAgent: boolean;
  /** As the assistant last wrote it for who was waiting. The user may have changed it since. */
  writtenDraft?: string | undefined;
  /** The draft as it has last come from elsewhere, until it is changed here. */
  arrivedDraft?: string | undefined;
  /** The user hasn't waited for the answer, but gone on writing. */
  isWrittenOn?: boolean;
}

export type AssistantAction =
  | { type: 'addMessage'; message: ChatMessage; requiresResponse: boolean }
  | { type: 'markMessageResponded' }
  | { type: 'markWaitingForResponse' }
  | { type: 'updateProgress'; progressString: string }
  | { type: 'addSource'; source: ChatSource }
  | { type: 'removeSource'; sourceUUID: string }
  /** `isAnswer` when the assistant wrote it, `isArrived` when there are words of another machine in it. */
  | { type: 'setMarkdownContent'; content: string; isAnswer?: boolean; isArrived?: boolean }
  | { type: 'setDraftConfig'; config: DraftConfig }
  | { type: 'setInputContext'; context: SelectionInputContext | undefined }
  | { type: 'addArtifact'; artifact: unknown }
  | { type: 'setCustomMode'; customMode: unknown }
  | { type: 'updateCurrentSession'; session: ComposeSession }
  | { type: 'setShowWorkflowAgent'; show: boolean };

const log = tagged('ComposeAssistantReducer');

export function createSession(
  id: string = crypto.randomUUID(),
  history: ChatMessage[] = [],
): ComposeSession {
  return { id, dataId: '', messagesHistory: history, sources: [], artifacts: [] };
}

/** The same reset for a new session and for one that was stored. */
export function beginWith(currentSession: ComposeSession): AssistantState {
  return { currentSession, isWaitingForResponse: false, showWorkflowAgent: false };
}

/** Nothing is in it that the user would look for. */
export function isEmptySession({ messagesHistory, sources, artifacts }: ComposeSession): boolean {
  const hasText = artifacts.some((it) => !isMarkdownDraft(it) || it.markdownContent.trim());
  return messagesHistory.length === 0 && sources.length === 0 && !hasText;
}

/** The only way to change the state of a session. */
export function reduceAssistant(state: AssistantState, action: AssistantAction): AssistantState {
  log.debug(action.type);
  const { currentSession: session } = state;
  const withSession = (change: Partial<ComposeSession>): AssistantState => ({
    ...state,
    currentSession: { ...session, ...change },
  });
  const withDraft = (change: Partial<MarkdownDraftArtifact>) =>
    withSession({ artifacts: changeDraft(session.artifacts, change) });

  switch (action.type) {
    case 'addMessage':
      return {
        ...withSession({ messagesHistory: [...session.messagesHistory, action.message] }),
        isWaitingForResponse: state.isWaitingForResponse || action.requiresResponse,
        isWrittenOn: state.isWrittenOn && !action.requiresResponse,
      };
    case 'markMessageResponded':
      return { ...state, isWaitingForResponse: false, progressString: undefined };
    case 'markWaitingForResponse':
      return { ...state, isWaitingForResponse: true, isWrittenOn: false };
    case 'updateProgress':
      return { ...state, progressString: action.progressString };
    case 'addSource': {
      const uuid = getChatSourceUuid(action.source);
      if (!uuid) {
        log.errorRemoteNoPii('failed to get uuid for source');
        return state;
      }
      const isKnown = session.sources.some((source) => getChatSourceUuid(source) === uuid);
      return isKnown ? state : withSession({ sources: [...session.sources, action.source] });
    }
    case 'removeSource':
      return withSession({
        sources: session.sources.filter(
          (source) => getChatSourceUuid(source) !== action.sourceUUID,
        ),
      });
    case 'setMarkdownContent':
      return {
        ...withDraft({ markdownContent: action.content }),
        arrivedDraft: action.isArrived ? action.content : undefined,
        ...(action.isAnswer
          ? !state.isWrittenOn && { writtenDraft: action.content }
          : { isWrittenOn: state.isWaitingForResponse }),
      };
    case 'setDraftConfig':
      return withDraft({ draftConfig: action.config });
    case 'setInputContext':
      return { ...state, inputContext: action.context };
    case 'addArtifact':
      return withSession({ artifacts: [...session.artifacts, action.artifact] });
    case 'setCustomMode':
      return withSession({ customMode: action.customMode });
    case 'updateCurrentSession':
      return { ...state, currentSession: action.session };
    case 'setShowWorkflowAgent':
      return { ...state, showWorkflowAgent: action.show };
    default:
      throw new Error(`Unhandled action type: ${(action satisfies never as AssistantAction).type}`);
  }
}

/** The draft keeps its place; a session without one gets it. */
function changeDraft(
  artifacts: readonly unknown[],
  change: Partial<MarkdownDraftArtifact>,
): unknown[] {
  const draft = findMarkdownDraft(artifacts) ?? {
    id: crypto.randomUUID(),
    type: 'markdown_draft',
    markdownContent: '',
    draftConfig: {},
  };
  const changed = { ...draft, ...change };
  const place = artifacts.indexOf(draft);
  return place < 0 ? [...artifacts, changed] : artifacts.with(place, changed);
}
