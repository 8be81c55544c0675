import { useAtom } from 'jotai';
import { useEffect, useMemo, useState } from 'react';
import type { Conversation } from '#chat-model/conversation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isBuiltInTemplateId, isPresetVoiceId } from '#typeahead/draft-presets.ts';
import { useAssistTemplates, useComposeVoices } from '#ui/features/compose/entry.ts';
import { stateByConversation } from '../state-by-conversation.ts';
import { useStableCallback } from '../use-stable-callback.ts';
import { cleanDraftLinks } from './clean-draft-links.ts';
import { createWritePayload, type WriteLists, type WriteSelection } from './write-payload.ts';

const log = tagged('useWriteDraftConfig');

export const writeSelectionAtom = stateByConversation<WriteSelection>({});

export interface WriteDraft {
  /** Markdown; empty when there is none. */
  draft: string;
  isShown: boolean;
  setIsShown: (isShown: boolean) => void;
  selection: WriteSelection;
  select: (change: WriteSelection) => void;
  changeDraft: (markdown: string) => void;
  /** JSON for the agent; undefined where nothing is written. */
  agentPayload: string | undefined;
  /** The same with another choice. */
  payloadFor: (change: WriteSelection) => string;
}

/** The document that a chat works on, and what it is written by. */
export function useWriteDraft(
  conversationId: string,
  conversation: Conversation | undefined,
): WriteDraft {
  const { templates } = useAssistTemplates();
  const { voices } = useComposeVoices();
  const { markdownDraft = '', writeAgentPayload } = conversation ?? {};
  const [selection, setSelection] = useAtom(writeSelectionAtom(conversationId));
  const draft = useMemo(() => {
    const cleaned = cleanDraftLinks(markdownDraft);
    return cleaned.trim() ? cleaned : '';
  }, [markdownDraft]);

  const hasDraft = draft !== '';
  const [isShown, setIsShown] = useState(hasDraft);
  // A draft that comes is shown; one that the user has closed stays so.
  useEffect(() => setIsShown(hasDraft), [hasDraft]);

  const takeAnswer = useStableCallback((payload: string) => {
    const said = readServerSelection(payload, { templates, voices });
    if (said) setSelection((known) => ({ ...known, ...said }));
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the lists say which ids are known
  useEffect(() => {
    if (writeAgentPayload) takeAnswer(writeAgentPayload);
  }, [writeAgentPayload, takeAnswer, templates, voices]);

  const isWriting = hasDraft || Boolean(selection.templateId) || Boolean(selection.voiceId);
  const agentPayload = useMemo(
    () =>
      isWriting
        ? JSON.stringify(createWritePayload(selection, draft, { templates, voices }))
        : undefined,
    [isWriting, selection, draft, templates, voices],
  );
  return {
    draft,
    isShown: isShown && hasDraft,
    setIsShown,
    selection,
    select: (change) => setSelection((known) => ({ ...known, ...change })),
    changeDraft: (markdown) =>
      void getp('conversation')
        .updateConversationDraft(conversationId, markdown)
        .catch((error: unknown) => {
          void log.errorRemoteNoPii('A draft could not be kept', error);
        }),
    agentPayload,
    payloadFor: (change) =>
      JSON.stringify(createWritePayload({ ...selection, ...change }, draft, { templates, voices })),
  };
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
    if (voiceId && !knowsVoice) void log.warnRemoteNoPii('Voice not found');
    return { ...(knowsTemplate && { templateId }), ...(knowsVoice && { voiceId }) };
  } catch (error) {
    void log.errorRemoteNoPii('Error parsing writeAgentPayload:', error);
    return undefined;
  }
}
