import { useAtom, useSetAtom } from 'jotai';
import { type RefObject, useEffect, useMemo, useRef, useState } from 'react';
import type { Conversation, DraftBasis } from '#chat-model/conversation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isBuiltInTemplateId, isPresetVoiceId } from '#typeahead/draft-presets.ts';
import {
  draftVersionsOf,
  rememberUsed,
  useAssistTemplates,
  useComposeVoices,
  withKept,
} from '#ui/features/compose/entry.ts';
import type { MarkdownEditorHandle } from '#ui/features/editor/entry.ts';
import { stateByConversation } from '#ui/thread/state-by-conversation.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { messageOptionsAtom } from '../assistant/chat-state.ts';
import { cleanDraftLinks } from './clean-draft-links.ts';
import { readWrittenBy } from './read-written-by.ts';
import { useRestoredDraft } from './use-restored-draft.ts';
import { createWritePayload, type WriteLists, type WriteSelection } from './write-payload.ts';

const log = tagged('useWriteDraftConfig');

export const writeSelectionAtom = stateByConversation<WriteSelection>({});

export interface WriteDraft {
  /** Markdown; empty when there is none. */
  draft: string;
  /** There is one, or was until the user has cleared it. */
  hasHadDraft: boolean;
  /** The same, where it has come from another machine or window. */
  arrivedDraft: string | undefined;
  isShown: boolean;
  setIsShown: (isShown: boolean) => void;
  selection: WriteSelection;
  select: (change: WriteSelection) => void;
  changeDraft: (markdown: string, basis?: DraftBasis) => void;
  /** The draft as it is on the screen, with what was written just now. */
  getWritten: () => string;
  /** Whether it is other than the last answer has left it. */
  isChangedSince: () => boolean;
  /** The user's last change, which isn't the assistant's. */
  lastEdit: RefObject<string | undefined>;
  /** The editor, while the draft is shown. */
  editorRef: RefObject<MarkdownEditorHandle | null>;
  /**
   * JSON for the agent: the draft as it is on the screen, and what it is written by. Undefined where
   * nothing is written.
   */
  getAgentPayload: (change?: WriteSelection) => string | undefined;
}

/** The document that a chat works on, and what it is written by. */
export function useWriteDraft(
  conversationId: string,
  conversation: Conversation | undefined,
): WriteDraft {
  const { markdownDraft = '', arrivedDraft, writeAgentPayload } = conversation ?? {};
  const [selection, setSelection] = useAtom(writeSelectionAtom(conversationId));
  const { templates } = useAssistTemplates(selection.templateId);
  const { voices } = useComposeVoices(selection.voiceId);
  const ownEdit = useRef<{ markdown: string; isSaving: boolean }>(undefined);
  const lastEdit = useRef<string>(undefined);
  const written = useMemo(() => cleanDraft(markdownDraft), [markdownDraft]);
  const changeDraft = (markdown: string, basis?: DraftBasis) => {
    const edit = { markdown, isSaving: true };
    ownEdit.current = edit;
    lastEdit.current = cleanDraft(markdown);
    getp('conversation')
      .updateConversationDraft(
        conversationId,
        markdown,
        // The editor has it with other links.
        basis && { ...basis, owned: basis.owned === written ? markdownDraft : basis.owned },
      )
      .catch((error: unknown) => {
        log.errorRemoteNoPii('A draft could not be kept', error);
      })
      .finally(() => {
        edit.isSaving = false;
      });
  };
  const draft = useRestoredDraft(conversationId, conversation, written, changeDraft);

  const hasDraft = draft !== '';
  const hasHadDraft = conversation?.markdownDraft !== undefined;
  const [isShown, setIsShown] = useState(hasDraft);
  useEffect(() => {
    // A draft that comes is shown; one that the user has closed stays so.
    if (hasDraft) setIsShown(true);
    // Whoever has cleared it writes on there, or takes that back by a step.
    else if (lastEdit.current !== '') setIsShown(false);
  }, [hasDraft]);

  const setMessageOptions = useSetAtom(messageOptionsAtom(conversationId));
  const getWrittenBy = () => readWrittenBy(conversation?.messages ?? []);
  const takeAnswer = useStableCallback((payload: string) => {
    const writtenBy = getWrittenBy();
    if (writtenBy) rememberUsed(writtenBy);
    const said = readServerSelection(payload, {
      templates: withKept(templates, writtenBy?.template),
      voices: withKept(voices, writtenBy?.voice),
    });
    if (said) setSelection((known) => ({ ...known, ...said }));
  });
  const takeBeginning = useStableCallback(() => {
    const writtenBy = getWrittenBy();
    if (!writtenBy || Object.keys(selection).length > 0) return;
    rememberUsed(writtenBy);
    setSelection(writtenBy.selection);
    setMessageOptions((options) => ({ agentIds: ['write'], persistAgentIds: true, ...options }));
  });
  const isLoaded = conversation !== undefined;
  // biome-ignore lint/correctness/useExhaustiveDependencies: the lists say which ids are known
  useEffect(() => {
    if (writeAgentPayload) takeAnswer(writeAgentPayload);
    // What was chosen before a restart or in another window still waits for its subject.
    else if (isLoaded) takeBeginning();
  }, [writeAgentPayload, isLoaded, takeAnswer, takeBeginning, templates, voices]);

  const editorRef = useRef<MarkdownEditorHandle>(null);
  useEffect(() => {
    // An earlier edit may come back while a later one is on its way.
    const { current: edit } = ownEdit;
    if (!edit?.isSaving || edit.markdown === markdownDraft) ownEdit.current = undefined;
  }, [markdownDraft]);
  const getWritten = () => {
    editorRef.current?.flushEdits();
    return ownEdit.current ? cleanDraft(ownEdit.current.markdown) : draft;
  };
  return {
    draft,
    hasHadDraft,
    arrivedDraft: arrivedDraft === markdownDraft ? draft : undefined,
    isShown: isShown && hasHadDraft,
    setIsShown,
    selection,
    select: (change) => setSelection((known) => ({ ...known, ...change })),
    changeDraft,
    getWritten,
    isChangedSince() {
      const last = draftVersionsOf(conversationId).state$.value.versions.at(-1);
      return last !== undefined && last.markdown !== getWritten();
    },
    lastEdit,
    editorRef,
    getAgentPayload(change) {
      const written = getWritten();
      const chosen = { ...selection, ...change };
      if (!written && !chosen.templateId && !chosen.voiceId) return undefined;
      const { template, voice } = getWrittenBy() ?? {};
      const lists = {
        templates: withKept(templates, change?.templateId ? undefined : template),
        voices: withKept(voices, change?.voiceId ? undefined : voice),
      };
      return JSON.stringify(createWritePayload(chosen, written, lists));
    },
  };
}

/** Empty when there is nothing to read in it. */
function cleanDraft(markdown: string): string {
  const cleaned = cleanDraftLinks(markdown);
  return cleaned.trim() ? cleaned : '';
}

/** What the assistant has written the draft by. Ids that nobody knows change nothing. */
function readServerSelection(
  payload: string,
  { templates = [], voices = [] }: WriteLists,
): WriteSelection | undefined {
  try {
    const value: unknown = JSON.parse(payload);
    if (!isRecord(value)) return undefined;
    const { template_id: templateId, voice_id: voiceId } = value;
    const knowsTemplate =
      typeof templateId === 'string' &&
      (isBuiltInTemplateId(templateId) || templates.some(({ id }) => id === templateId));
    const knowsVoice =
      typeof voiceId === 'string' &&
      (isPresetVoiceId(voiceId) || voices.some(({ id }) => id === voiceId));
    if (voiceId && !knowsVoice) log.warnRemoteNoPii('Voice not found');
    return { ...(knowsTemplate && { templateId }), ...(knowsVoice && { voiceId }) };
  } catch (error) {
    log.errorRemoteNoPii('Error parsing writeAgentPayload:', error);
    return undefined;
  }
}
