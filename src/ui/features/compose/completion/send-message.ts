import type { ComposeCompletion } from '#api/routes/assistant.ts';
import { type ChatSource, getChatSourceTitle, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { findMarkdownDraft } from '#chat-model/markdown-draft.ts';
import { i18n } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type {
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
} from '#services/compose/contract.ts';
import type { DraftSelection } from '#ui/features/editor/entry.ts';
import { type LoadedSourceContent, loadSourceContent } from '#ui/features/sources/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import {
  followUpSuggestionEvent,
  textSelectionActionEvent,
} from '#ui/page/compose-analytics/compose-events.ts';
import type { AssistantAction, AssistantState } from '../session/assistant-state.ts';
import { withKept } from '../stores/with-kept.ts';
import { type ComposeResponse, runComposeCompletionLoop } from './completion-loop.ts';
import { findSelection, joinAnswer, replaceSelection } from './draft-selection.ts';
import { reportAnswerException, reportNoAnswer, truncationMarker } from './report-answer-errors.ts';

/** What the user, or a page for the user, asks for. */
export interface ComposePostRequest {
  /** As the chat shows it. */
  text?: string;
  /** What the assistant gets in its place, unless it is empty. */
  rawPromptText?: string;
  /** The answer is to be a draft. */
  mustGenerateDraft?: boolean;
  /** Otherwise the assistant reads only the sources that it asks for. */
  mustIncludeSourceContents?: boolean;
  isFollowUpSuggestion?: boolean;
  isTextSelectionMenuAction?: boolean;
  actionContext?: ChatMessage['actionContext'];
  /** The part of the draft that the message is about: the assistant gets and changes only that. */
  selection?: DraftSelection | undefined;
  /** The tone and the template that the draft gets with this message. */
  updatedVoiceId?: string;
  updatedTemplateId?: string;
  /** Messages from before, without an answer of their own. */
  appendRawMessages?: ChatMessage[];
}

/** What the flow needs of the session that it belongs to. It never touches another one. */
export interface SendSurroundings {
  getState: () => AssistantState;
  dispatch: (action: AssistantAction) => void;
  /** Resolves when the texts of all sources are loaded. */
  getSourceContents: () => Promise<LoadedSourceContent[]>;
  areSourcesLoading: () => boolean;
  /** These sources come with the screen, such as the open page of the browser. */
  transientSources: readonly Extract<ChatSource, { type: 'transient' }>[];
  voices: readonly ComposeVoice[];
  templates: readonly AssistCustomTemplate[];
  logComposeEvent: LogComposeEvent;
  /** Aborts when the user wants no answer any more. */
  signal: AbortSignal;
}

const log = tagged('compose/send-message');
export const defaultVoiceId = 'preset_neutral';

/** Adds the message, runs the assistant and puts into the session what comes of it. Never fails. */
export async function sendComposeMessage(
  request: ComposePostRequest,
  surroundings: SendSurroundings,
): Promise<void> {
  const { getState, logComposeEvent, signal } = surroundings;
  // Once it is stopped, the session belongs to what the user does next.
  const dispatch: SendSurroundings['dispatch'] = (action) => {
    if (!signal.aborted) surroundings.dispatch(action);
  };
  for (const message of request.appendRawMessages ?? []) {
    dispatch({ type: 'addMessage', message, requiresResponse: false });
  }
  const before = getState().currentSession;
  const { text = '', rawPromptText, actionContext } = request;
  const newSources = findNewSources(before);
  const newMessage: ChatMessage = {
    type: 'message',
    role: 'user',
    text,
    ts: Date.now(),
    ...(rawPromptText && { rawPromptText }),
    ...(actionContext && { actionContext }),
    ...(newSources.length > 0 && { referencingSources: newSources }),
  };
  if (text || rawPromptText) {
    dispatch({ type: 'addMessage', message: newMessage, requiresResponse: true });
  } else {
    dispatch({ type: 'markWaitingForResponse' });
  }

  try {
    const isLoading = surroundings.areSourcesLoading();
    if (isLoading) log.infoRemoteNoPii('Waiting for source contents to load');
    const sources = await surroundings.getSourceContents();
    if (isLoading) log.infoRemoteNoPii('Done waiting for source contents to load');
    const transient = await loadTransientSources(surroundings);
    if (!transient) return;
    signal.throwIfAborted();
    const composeParams = toComposeParams(request, surroundings);
    const selection =
      composeParams && findSelection(request.selection, composeParams.markdown_content);
    let known = composeParams?.markdown_content ?? '';
    if (selection) composeParams.markdown_content = selection.selected;
    await runComposeCompletionLoop(
      {
        messagesHistory: before.messagesHistory,
        newMessage,
        sourcesContents: [...sources, ...transient],
        mustIncludeSourceContents: request.mustIncludeSourceContents ?? false,
        ...(before.customMode !== undefined && { customMode: before.customMode }),
        ...(composeParams && { composeParams }),
      },
      (response) => {
        signal.throwIfAborted();
        if (response.type !== 'write_doc') return handleResponse(response, newMessage, dispatch);
        const draft = draftOf(getState());
        const content = selection
          ? replaceSelection(selection, response.content, draft)
          : joinAnswer(known, response.content, draft);
        known = response.content;
        handleResponse({ ...response, content }, newMessage, dispatch);
      },
    );
    logOutcome(request, 'success', logComposeEvent);
  } catch (error) {
    if (signal.aborted) return;
    log.errorRemoteNoPii('Failed to get response from assistant', error);
    reportAnswerException(newMessage, error);
    addError(i18n.t('compose_generic_error'), dispatch);
    logOutcome(request, 'failed', logComposeEvent);
  } finally {
    dispatch({ type: 'markMessageResponded' });
  }
}

/** Sources that no message has named yet: files bring their whole text along. */
function findNewSources({ sources, messagesHistory }: ComposeSession): ChatSource[] {
  const named = new Set(
    messagesHistory.flatMap(({ referencingSources = [] }) =>
      referencingSources.map(getChatSourceUuid),
    ),
  );
  return sources.filter((source) => !named.has(getChatSourceUuid(source)));
}

/** Undefined when one of them can't be read: then the assistant isn't asked. */
async function loadTransientSources({
  transientSources,
  dispatch,
}: SendSurroundings): Promise<LoadedSourceContent[] | undefined> {
  const loaded = await Promise.all(
    transientSources.map((source) => loadSourceContent(source.uuid, source)),
  );
  const failures = loaded.filter(({ state }) => state === 'error');
  if (failures.length === 0) return loaded;
  log.errorRemoteNoPii('Failed to load transient sources', failures.length);
  const isInExtension = transientSources.some(({ url }) => url.startsWith('chrome-extension://'));
  const key = isInExtension
    ? 'compose_error_loading_content_inside_another_extension'
    : 'compose_error_loading_content';
  addError(i18n.t(key), dispatch);
  return undefined;
}

function draftOf({ currentSession }: AssistantState): string {
  return findMarkdownDraft(currentSession.artifacts)?.markdownContent ?? '';
}

/** Only for sessions with a draft. Its state is that of the moment: the user may have gone on writing. */
function toComposeParams(
  request: ComposePostRequest,
  { getState, voices, templates }: SendSurroundings,
): ComposeCompletion['compose_params'] {
  const draft = findMarkdownDraft(getState().currentSession.artifacts);
  if (!draft) return undefined;
  const { voiceID = defaultVoiceId, templateID } = draft.draftConfig;
  const voiceId = request.updatedVoiceId ?? voiceID;
  const templateId = request.updatedTemplateId ?? templateID ?? '';
  const kept = draft.draftConfig;
  const voice = withKept(voices, request.updatedVoiceId ? undefined : kept.voice).find(
    ({ id }) => id === voiceId,
  );
  const template = withKept(templates, request.updatedTemplateId ? undefined : kept.template).find(
    ({ id }) => id === templateId,
  );
  return {
    markdown_content: draft.markdownContent,
    voice_id: voiceId,
    template_id: templateId,
    custom_template_content: template?.templateContent ?? '',
    custom_voice_samples: voice?.redraftedSamples?.map(({ text }) => text) ?? [],
    must_generate_draft: request.mustGenerateDraft ?? false,
  };
}

function handleResponse(
  response: ComposeResponse,
  question: ChatMessage,
  dispatch: SendSurroundings['dispatch'],
): void {
  const say = (text: string, more: Partial<ChatMessage>) => {
    const message: ChatMessage = {
      type: 'message',
      role: 'assistant',
      text,
      ts: Date.now(),
      ...more,
    };
    dispatch({ type: 'addMessage', message, requiresResponse: false });
  };
  switch (response.type) {
    case 'write_doc': {
      const { content, responseText, draftModifications, followUpSuggestions } = response;
      dispatch({ type: 'setMarkdownContent', content, isAnswer: true });
      const note = `${truncationMarker} Draft details: write_doc called with ${content.length} characters.`;
      say([responseText, draftModifications].filter(Boolean).join('\n\n'), {
        rawPromptText: [note, responseText].filter(Boolean).join('\n\n'),
        actionContext: { type: 'draft_generated' },
        followUpSuggestions,
      });
      return;
    }
    case 'update_progress':
      dispatch({ type: 'updateProgress', progressString: response.progressString });
      return;
    case 'analyzed_search_results': {
      const { sources } = response;
      for (const source of sources) dispatch({ type: 'addSource', source });
      say(i18n.t('assistant_message_analyzed_content', { totalCount: sources.length }), {
        actionContext: { type: 'vesk_search_analyze' },
        referencingSources: sources,
      });
      return;
    }
    case 'vesk_searched':
      say('', { actionContext: { type: 'vesk_search', queries: response.queries } });
      return;
    case 'message':
      if (!response.responseText) reportNoAnswer(question);
      say(response.responseText || i18n.t('compose_generic_error'), {
        actionContext: { type: response.responseText ? 'done' : 'error' },
      });
      return;
    case 'read_source': {
      const { source } = response.source;
      say(`${i18n.t('assistant_message_reading')} ${getChatSourceTitle(source)}…`, {
        actionContext: { type: 'reading' },
        referencingSources: [source],
      });
      return;
    }
    default:
      throw new Error(
        `Unknown response type: ${(response satisfies never as ComposeResponse).type}`,
      );
  }
}

/** The assistant needn't hear that it couldn't be reached. */
function addError(text: string, dispatch: SendSurroundings['dispatch']): void {
  const message: ChatMessage = {
    type: 'message',
    role: 'system',
    text,
    ts: Date.now(),
    actionContext: { type: 'error' },
    ignoreMessageForPrompt: true,
  };
  dispatch({ type: 'addMessage', message, requiresResponse: false });
}

function logOutcome(
  { text, isFollowUpSuggestion, isTextSelectionMenuAction }: ComposePostRequest,
  eventState: 'success' | 'failed',
  logComposeEvent: LogComposeEvent,
): void {
  if (isFollowUpSuggestion) {
    logComposeEvent(followUpSuggestionEvent({ eventState, generatedQueryString: text }), {
      actionSurfaceComponent: 'compose_chat_pane',
    });
  } else if (isTextSelectionMenuAction) {
    logComposeEvent(textSelectionActionEvent({ eventState, queryString: text }), {
      actionSurfaceComponent: 'compose_editor_pane',
    });
  }
}
