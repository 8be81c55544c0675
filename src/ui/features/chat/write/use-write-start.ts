import type { SearchParams } from '#chat-model/post-message.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isBuiltInTemplateId } from '#typeahead/draft-presets.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  type AssistTemplates,
  useAssistTemplates,
  useComposeVoices,
} from '#ui/features/compose/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { templateSelectionEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { chatAttachments } from '../assistant/chat-parts.ts';
import type { Chat } from '../chat-part.ts';
import type { WriteDraft } from './use-write-draft.ts';
import { nameOfTemplate, nameOfVoice } from './write-payload.ts';

const log = tagged('useWritePane');

/** What is written comes from the user and their sources. */
const ownSourcesOnly: SearchParams = { searchTarget: { case: 'noSearch', value: {} } };

/** The first steps of a chat in which something is to be written. */
export function useWriteStart(chat: Chat, write: WriteDraft, logComposeEvent: LogComposeEvent) {
  const { t } = useTranslation();
  const { conversationId } = chat;
  const { templateId, voiceId } = write.selection;
  const { templates = [] } = useAssistTemplates(templateId);
  const { voices = [] } = useComposeVoices(voiceId);
  const scratch = t('assist_templates_type_scratch');
  const choice = templateId
    ? nameOfTemplate(templateId, templates)
    : // Who begins with a tone hasn't been asked for a template.
      (templateId === undefined && voiceId && nameOfVoice(voiceId, voices)) || scratch;

  /** Puts into the chat what was said until now, so that the user goes on with the subject. */
  const askForSubject = (attachments: SourceDocument[] = []) => {
    const agentPayload = write.getAgentPayload();
    return getp('conversation').appendManualMessages([
      { conversationId, message: choice, llmIgnore: true, ...(agentPayload && { agentPayload }) },
      ...(attachments.length > 0 ? [{ conversationId, message: '', attachments }] : []),
      {
        conversationId,
        messageType: 'assistantMessage',
        message: t('compose_assistant_message_partial_match'),
        llmIgnore: true,
      },
    ]);
  };

  const begin = async (sourceCount: number) => {
    if (templateId) {
      // The button that has opened the sources goes with the question.
      chat.focusInput();
      const text = { count: sourceCount, templateName: choice };
      await chat.submitMessage(t('compose_template_use_with_sources', text), {
        agentIds: ['write'],
        request: { searchParams: ownSourcesOnly },
      });
      return;
    }
    const taken = await chatAttachments?.takeAlong(chat);
    await askForSubject(taken?.attachments);
    taken?.onSent();
    chat.focusInput();
  };
  const tellFailure = (error: unknown) => {
    log.errorRemoteNoPii('A draft could not be begun', error);
    showSnackbar({ title: t('compose_chat_error_no_connection') });
  };
  return {
    choice,
    /** Null begins without a template. */
    chooseTemplate(id: string | null) {
      if (id !== null) logComposeEvent(templateSelectionEvent(describeTemplate(id, templates)));
      write.select({ templateId: id });
      chat.setMessageOptions((options) => ({ ...options, searchParams: ownSourcesOnly }));
    },
    /** With a template and sources there is nothing left to ask. */
    beginWithSources: (count: number) => void begin(count).catch(tellFailure),
    beginWithoutSources: () => void askForSubject().then(chat.focusInput, tellFailure),
  };
}

function describeTemplate(id: string, templates: NonNullable<AssistTemplates['templates']>) {
  if (isBuiltInTemplateId(id)) return { templateId: id, templateType: 'starter_template' };
  const isOfTeam = templates.find((template) => template.id === id)?.accessType === 'team';
  return {
    templateId: 'user_generated',
    templateType: isOfTeam ? 'company_template' : 'user_template',
  };
}
