import { useCallback, useEffect, useMemo, useRef } from 'react';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import {
  type DraftConfig,
  findMarkdownDraft,
  type UsedTemplate,
  type UsedVoice,
} from '#chat-model/markdown-draft.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { EditBasis, SelectionInputContext } from '#ui/features/editor/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { draftEditEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { useWhenCloudIsBack } from '#ui/page/queries/cloud-is-back.ts';
import type { ComposePostRequest, SendSurroundings } from '../completion/send-message.ts';
import {
  rememberUsed,
  sessionsStore,
  useAssistTemplates,
  useComposeVoices,
} from '../stores/compose-stores.ts';
import { useSubjectValue } from '../stores/use-subject-value.ts';
import { draftVersionsOf } from '../versions/draft-versions.ts';
import type { AssistantState } from './assistant-state.ts';
import { takeLeftQuestion } from './left-question.ts';
import { getTemplateRewriteMessage, getToneRewriteMessage } from './rewrite-requests.ts';
import { OpenSessions } from './session-work.ts';

type TransientSource = Extract<ChatSource, { type: 'transient' }>;

/** A session and what can be done with it. The functions stay the same for a session. */
export interface ComposeSessionView extends AssistantState {
  postUserMessage: (request: ComposePostRequest) => void;
  /** Sends the last message once more, after a failure. */
  postAgain: () => void;
  /** Ends the answer that is on its way. */
  stop: () => void;
  /** Writes the draft anew in the tone; without a draft, it is for the next one. */
  postUpdateDraftWithVoice: (voiceId: string) => void;
  postUpdateDraftWithTemplate: (templateId: string) => void;
  /** Adds a message that needs no answer. */
  addRawMessage: (message: ChatMessage) => void;
  addSource: (source: ChatSource) => void;
  removeSource: (sourceUUID: string) => void;
  /** What the user writes. */
  setMarkdownContent: (content: string, basis: EditBasis) => void;
  /** One of the session's other texts takes the place of the draft, which stays beside it. */
  openOtherText: (markdown: string) => void;
  /** The draft as an answer has left it takes the place of the current one. */
  openVersion: (answerId: string) => void;
  setDraftConfig: (config: DraftConfig) => void;
  setInputContext: (context: SelectionInputContext | undefined) => void;
  setCustomMode: (customMode: unknown) => void;
  addArtifact: (artifact: unknown) => void;
  setShowWorkflowAgent: (show: boolean) => void;
}

const log = tagged('compose/session');
const openSessions = new OpenSessions(sessionsStore);
const none: readonly TransientSource[] = [];
/** Milliseconds. What is written without a pause is told once. */
const editQuietMs = 1000;

/**
 * The session of that id, or a new one. Only for those who know that the list of sessions is complete or has
 * it.
 *
 * @param transientSources come with the screen, such as the open page of the browser.
 */
export function useComposeSession(
  id: string,
  transientSources: readonly TransientSource[] = none,
): ComposeSessionView {
  const work = useMemo(() => openSessions.open(id), [id]);
  const state = useSubjectValue(work.state$);
  const { draftConfig } = findMarkdownDraft(state.currentSession.artifacts) ?? {};
  // Before the lists are asked for them.
  useMemo(() => draftConfig && rememberUsed(draftConfig), [draftConfig]);
  const { voiceID, templateID } = draftConfig ?? {};
  const { voices = [] } = useComposeVoices(voiceID);
  const { templates = [] } = useAssistTemplates(templateID);
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'compose_source_modal',
    currentSessionID: id,
  });
  /** Read when a message is sent, not when its button was drawn. */
  const surroundings = useRef({ voices, templates, transientSources, logComposeEvent });
  surroundings.current = { voices, templates, transientSources, logComposeEvent };

  const operations = useMemo(() => {
    const { dispatch } = work;
    const getDraft = () => findMarkdownDraft(work.state$.value.currentSession.artifacts);
    let hasAddedSource = false;
    let editTimer: ReturnType<typeof setTimeout> | undefined;
    const post = (request: ComposePostRequest) => void work.post(request, surroundings.current);
    const setDraftConfig = (config: DraftConfig) =>
      dispatch({ type: 'setDraftConfig', config: withCopies(config, surroundings.current) });
    const changeConfig = (change: DraftConfig) =>
      setDraftConfig({ ...getDraft()?.draftConfig, ...change });

    return {
      postUserMessage: post,
      postAgain: () => void work.postAgain(surroundings.current),
      stop: () => work.stop(),
      postUpdateDraftWithVoice(voiceId: string) {
        const text = getToneRewriteMessage(voiceId, surroundings.current.voices);
        const hasDraft = getDraft()?.markdownContent.trim();
        if (hasDraft) {
          post({ text, rawPromptText: '', mustGenerateDraft: true, updatedVoiceId: voiceId });
        }
        changeConfig({ voiceID: voiceId, voice: undefined });
      },
      postUpdateDraftWithTemplate(templateId: string) {
        const text = getTemplateRewriteMessage(templateId, surroundings.current.templates);
        const hasDraft = getDraft()?.markdownContent.trim();
        if (hasDraft) {
          post({ text, rawPromptText: '', mustGenerateDraft: true, updatedTemplateId: templateId });
        }
        changeConfig({ templateID: templateId, template: undefined });
      },
      addRawMessage: (message: ChatMessage) =>
        dispatch({ type: 'addMessage', message, requiresResponse: false }),
      addSource(source: ChatSource) {
        hasAddedSource = true;
        dispatch({ type: 'addSource', source });
      },
      removeSource: (sourceUUID: string) => dispatch({ type: 'removeSource', sourceUUID }),
      openOtherText: (markdown: string) => work.openOtherText(markdown),
      setMarkdownContent(content: string, basis: EditBasis) {
        work.write(content, basis);
        clearTimeout(editTimer);
        editTimer = setTimeout(
          () =>
            surroundings.current.logComposeEvent(
              draftEditEvent({ isFirstAction: !hasAddedSource }),
              { actionSurfaceComponent: 'compose_editor_pane' },
            ),
          editQuietMs,
        );
      },
      openVersion(answerId: string) {
        const written = getDraft()?.markdownContent ?? '';
        const content = draftVersionsOf(id).open(answerId, written);
        if (content !== undefined && content !== written) {
          dispatch({ type: 'setMarkdownContent', content });
        }
      },
      setDraftConfig,
      setInputContext: (context: SelectionInputContext | undefined) =>
        dispatch({ type: 'setInputContext', context }),
      setCustomMode: (customMode: unknown) => dispatch({ type: 'setCustomMode', customMode }),
      addArtifact: (artifact: unknown) => dispatch({ type: 'addArtifact', artifact }),
      setShowWorkflowAgent: (show: boolean) => dispatch({ type: 'setShowWorkflowAgent', show }),
    };
  }, [work, id]);

  return useMemo(() => ({ ...state, ...operations }), [state, operations]);
}

/** Copies what is new among the template and the tone. */
function withCopies(
  { template, voice, ...config }: DraftConfig,
  { templates, voices }: Pick<SendSurroundings, 'templates' | 'voices'>,
): DraftConfig {
  const { templateID, voiceID } = config;
  const newTemplate = templates.find(({ id }) => id === templateID);
  const newVoice = voices.find(({ id }) => id === voiceID);
  const usedTemplate =
    template?.id === templateID ? template : newTemplate && copyTemplate(newTemplate);
  const usedVoice = voice?.id === voiceID ? voice : newVoice && copyVoice(newVoice);
  return {
    ...config,
    ...(usedTemplate && { template: usedTemplate }),
    ...(usedVoice && { voice: usedVoice }),
  };
}

/** Without the documents that it was made from. */
const copyTemplate = ({ id, name, templateContent }: UsedTemplate): UsedTemplate => ({
  id,
  name,
  templateContent,
});
const copyVoice = ({ id, name, redraftedSamples = [] }: UsedVoice): UsedVoice => ({
  id,
  name,
  redraftedSamples,
});

/** Gives the id of a new session, which is stored as soon as there is something in it. */
export function beginComposeSession(): string {
  const id = crypto.randomUUID();
  openSessions.open(id);
  takeLeftQuestion(id, sessionsStore).catch((error: unknown) =>
    log.errorRemoteNoPii('A question that was begun earlier is not there', error),
  );
  return id;
}

/** Whether a session can be opened. One that may be elsewhere must not be begun anew under its id. */
export function useSessionAvailability(id: string) {
  const status = useSubjectValue(sessionsStore.status$);
  const sessions = useSubjectValue(sessionsStore.items$);
  const loadAgain = useCallback(() => void sessionsStore.refresh(), []);
  // Other machines may have gone on with it, now and while the user was elsewhere.
  useEffect(() => {
    loadAgain();
    addEventListener('focus', loadAgain);
    return () => removeEventListener('focus', loadAgain);
  }, [loadAgain]);
  useWhenCloudIsBack(status === 'failed' ? loadAgain : undefined);
  const isHere = openSessions.has(id) || sessions?.some((session) => session.id === id);
  const availability: 'loading' | 'available' | 'failed' =
    isHere || status === 'complete' ? 'available' : status;
  return { availability, loadAgain };
}
