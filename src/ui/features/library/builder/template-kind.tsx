/*
 * Describes templates to the builder as two records of labels, rules and functions. The second one
 * spreads the first and replaces what differs; as a spread is shallow, its labels are spread
 * separately to keep those it doesn't change. Both send their requests through modifyItem, which
 * splits the answer into a chat message and changes to the template. Failures are told apart by a
 * flag that explainFailure sets and isFailure reads, which keeps a template from being saved right
 * after one.
 */
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { i18n } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { mergeLines } from '#runtime/text/merge-lines.ts';
import type { AssistCustomTemplate } from '#services/compose/contract.ts';
import { Document } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { MarkdownEditor } from '#ui/features/editor/entry.ts';
import { Paper } from '../items/paper.tsx';
import { templateSavedEvent, templateSettingsEditedEvent } from '../library-events.ts';
import * as styles from './builder.css.ts';
import { modifyTemplate } from './modify-requests.ts';
import { PaperSkeleton } from './paper-skeleton.tsx';
import type { BuilderKind, BuilderPreview } from './tool-builder.tsx';
import type { BuilderAnswer, BuilderRequest } from './use-builder-record.ts';

const log = tagged('SourcesFromSettingsTemplatePreview');
/**
 * Leaves out the error's message, which could contain some of the user's text.
 */
const logError = (error: Error) => log.errorRemoteNoPii('The preview failed', error.name);

/** Templates are made from documents that have their shape. */
export const templateKind: BuilderKind<AssistCustomTemplate> = {
  keptAs: 'template',
  widths: { sources: 720, preview: 1150, save: 720 },
  labels: {
    create: 'assist_template_sources_title',
    description: 'assist_template_sources_description',
    edit: 'ai_tool_library_edit_template',
    loading: 'assist_template_loading_message',
    chatPlaceholder: 'compose_prompt_vesk_placeholder_minimal_template',
    unnamed: 'assist_new_template',
  },
  saveLabels: {
    title: 'assist_template_modal_stepper_save_title',
    namePlaceholder: 'assist_templates_modal_stepper_name_placeholder',
    descriptionPlaceholder: 'assist_templates_modal_stepper_description_placeholder',
    share: 'compose_settings_from_sources_share_with_company_label_for_template',
  },
  leaveLabels: {
    title: 'assist_cancel_templates_creation_confirm_title',
    description: 'assist_cancel_templates_creation_confirm_description',
    leave: 'assist_cancel_templates_creation_confirm_primary_button_text',
    stay: 'assist_cancel_templates_creation_confirm_secondary_button_text',
  },
  asksForSaved: true,
  savedEvent: templateSavedEvent,
  editedEvent: templateSettingsEditedEvent,
  // The kind's own fields come after the spread, so they win over fields of the same name in
  // common.
  create: (common) => ({ ...common, type: 'custom', templateContent: '' }),
  // A text of nothing but spaces and line breaks is blank too.
  isBlank: ({ templateContent }) => !templateContent.trim(),
  followsSources: true,
  // A missing history is no obstacle, as isFailure gives false for undefined. After a failed
  // request the text is still there, but it can't be saved until another message follows.
  canBeSaved: ({ templateContent, messagesHistory }) =>
    templateContent.trim() !== '' && !isFailure(messagesHistory?.at(-1)),
  joinTexts: (
    { templateContent: before },
    { templateContent: own },
    { templateContent: other },
  ) => ({
    templateContent: mergeLines(before, own, other),
  }),
  // Rendered as an element instead of being called, so that TemplatePreview can use hooks of its
  // own.
  renderPreview: (preview) => <TemplatePreview {...preview} />,

  // A request made anew sends an empty text, so that the old one has no part in the answer.
  modify: (item, request) => modifyItem(item, request, request.isAnew ? '' : item.templateContent),
  /** Only the user reads it: the assistant needn't hear that it has failed. */
  explainFailure: () => ({
    type: 'message',
    role: 'assistant',
    text: i18n.t('assist_templates_modification_error_msg'),
    ts: Date.now(),
    actionContext: { type: 'done' },
    ignoreMessageForPrompt: true,
  }),
};

/** Templates that the user has already. */
export const uploadedTemplateKind: BuilderKind<AssistCustomTemplate> = {
  ...templateKind,
  keptAs: 'uploaded-template',
  labels: {
    ...templateKind.labels,
    create: 'ai_tool_library_upload_template',
    description: 'ai_tool_library_upload_existing_template_description',
    loading: 'assist_template_loading_message_upload',
  },
  holdsOneSource: true,
  // Differs from templateKind only for a request made anew: the text is then undefined and not an
  // empty string. The two shouldn't be merged.
  modify: (item, request) =>
    modifyItem(item, request, request.isAnew ? undefined : item.templateContent),
};

/**
 * The text is a parameter of its own, since the one to be sent isn't always the one in the item.
 * Errors are not caught here and go on to the caller.
 */
async function modifyItem(
  { id }: AssistCustomTemplate,
  { contents, history, isFirst }: BuilderRequest,
  templateContent: string | undefined,
): Promise<BuilderAnswer<AssistCustomTemplate>> {
  // The fields that remain after the first two are taken over into the template as they are.
  const { draftModifications, followUpSuggestions, ...changes } = await modifyTemplate({
    id,
    contents,
    history,
    templateContent,
  });
  const message: ChatMessage = {
    type: 'message',
    role: 'assistant',
    text: draftModifications,
    ts: Date.now(),
    actionContext: { type: isFirst ? 'template_generated' : 'template_updated' },
    followUpSuggestions,
  };
  return { message, changes };
}

/**
 * Needs both the assistant's role and the flag, so it has to stay in step with explainFailure.
 */
function isFailure(message: ChatMessage | undefined): boolean {
  return message?.role === 'assistant' && message.ignoreMessageForPrompt === true;
}

/**
 * The text comes first: while it is being rewritten, the old one stays visible but can't be
 * edited. The skeleton is for loading without any text, and the error for having neither. A text
 * of spaces alone still opens the editor, though canBeSaved refuses it.
 */
function TemplatePreview({
  item: { templateContent },
  isLoading,
  change,
  editorRef,
}: BuilderPreview<AssistCustomTemplate>) {
  const { t } = useTranslation();
  return (
    <Paper>
      {templateContent ? (
        <MarkdownEditor
          ref={editorRef}
          namespace="TemplatePreview"
          editable={!isLoading}
          content={templateContent}
          onChangeContent={(content) => change({ templateContent: content })}
          onError={logError}
        />
      ) : isLoading ? (
        <PaperSkeleton />
      ) : (
        <div className={styles.previewFailure}>
          <UIIcon src={Document} width={28} height={28} />
          {t('compose_template_preview_error')}
        </div>
      )}
    </Paper>
  );
}
