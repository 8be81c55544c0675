/*
 * Leads the user through three steps, sources, preview and save, to a new or changed template. The
 * current step and the leave dialog are local state, while useBuilderRecord holds the template
 * itself with its messages and sources. Arriving at the preview runs writeFirstVersion, which asks
 * for a text if there is none yet or if the sources have changed since the last visit. An answer
 * is split by modify into a chat message and changed fields of the template. Saving fills the gaps
 * in the template and hands it to onSave.
 */
import { useCallback, useRef, useState } from 'react';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { i18n } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AssistCustomTemplate } from '#services/compose/contract.ts';
import { Document } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { MarkdownEditor, type MarkdownEditorHandle } from '#ui/features/editor/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { Paper } from '../items/paper.tsx';
import { templateSavedEvent, templateSettingsEditedEvent } from '../library-events.ts';
import * as styles from './builder.css.ts';
import { BuilderModal } from './builder-modal.tsx';
import type { BuilderStep } from './builder-steps.tsx';
import { modifyTemplate } from './modify-requests.ts';
import { PaperSkeleton } from './paper-skeleton.tsx';
import { PreviewStep } from './preview-step.tsx';
import { SaveStep } from './save-step.tsx';
import { SourcesStep } from './sources-step.tsx';
import { type BuilderOptions, useBuilderRecord } from './use-builder-record.ts';

export interface TemplateBuilderProps {
  /** Absent for a new one. */
  template: AssistCustomTemplate | undefined;
  onClose: () => void;
  /**
   * Gets the completed template. onClose isn't called after it, so closing the builder after a
   * save is the caller's part.
   */
  onSave: (template: AssistCustomTemplate) => void;
  logComposeEvent: LogComposeEvent;
}

/**
 * One width for each step; a new step needs an entry here too.
 */
const widths = { sources: 720, preview: 1150, save: 720 };
const saveLabels = {
  title: 'assist_template_modal_stepper_save_title',
  namePlaceholder: 'assist_templates_modal_stepper_name_placeholder',
  descriptionPlaceholder: 'assist_templates_modal_stepper_description_placeholder',
  share: 'compose_settings_from_sources_share_with_company_label_for_template',
} as const;

const log = tagged('SourcesFromSettingsTemplatePreview');
/**
 * Logs the name of the error alone, since its message could contain some of the user's text.
 */
const logError = (error: Error) => void log.errorRemoteNoPii('The preview failed', error.name);

/** Makes a template from documents, by talking about it. */
export function TemplateBuilder({
  template,
  onClose,
  onSave,
  logComposeEvent,
}: TemplateBuilderProps) {
  const { t } = useTranslation();
  const accountId = useAccount()?.account_id;
  // An existing template opens at the last step, from which the user can go back to its preview
  // and sources.
  const [step, setStep] = useState<BuilderStep>(template ? 'save' : 'sources');
  const [isLeaving, setIsLeaving] = useState(false);
  // Null while the skeleton or the failure text is shown in place of the editor, hence the
  // optional call in onSubmit.
  const editor = useRef<MarkdownEditorHandle>(null);
  const builder = useBuilderRecord<AssistCustomTemplate>({
    // Passed as a function because createTemplate makes a new id each time that it is called.
    first: () => template ?? createTemplate(accountId),
    modify,
    explainFailure,
    editedEvent: templateSettingsEditedEvent,
    logComposeEvent,
  });
  const { item, isLoading, send, change } = builder;
  const { messagesHistory = [] } = item;

  // The sources at the last arrival at the preview. It is kept here because PreviewStep is
  // unmounted between the steps. Empty before the first visit.
  const lastSources = useRef<readonly ChatSource[]>([]);
  const { sources } = item;
  const writeFirstVersion = useCallback(() => {
    // Both must be missing: a template that has a text but no messages is not written over.
    const isNew = messagesHistory.length === 0 && !item.templateContent.trim();
    const before = lastSources.current;
    // The length check keeps a first visit from counting as a change. A template opened with
    // sources A and B finds an empty list and is left alone; if the user then goes back, adds C
    // and returns, the ids of A, B differ from those of A, B, C and the text is written anew.
    const haveSourcesChanged = before.length > 0 && idsOf(before) !== idsOf(sources);
    // Noted even if nothing is sent, so that the next visit is compared with this one.
    lastSources.current = sources;
    // A request that is under way holds back the first version, but not the rewriting for changed
    // sources.
    if ((isNew && !isLoading) || haveSourcesChanged) void send('', { isAnew: true });
  }, [messagesHistory, item.templateContent, sources, isLoading, send]);

  // Only the last message counts, so any later message that isn't a failure clears it.
  const hasFailed = isFailure(messagesHistory.at(-1));
  switch (step) {
    case 'sources':
      return (
        <BuilderModal step={step} widths={widths} onClose={onClose}>
          <SourcesStep
            titleKey="assist_template_sources_title"
            descriptionKey="assist_template_sources_description"
            sources={sources}
            contents={builder.contents}
            onAdd={builder.addSource}
            onRemove={builder.removeSource}
            onNext={() => setStep('preview')}
            logComposeEvent={logComposeEvent}
          />
        </BuilderModal>
      );
    case 'preview':
      return (
        <BuilderModal step={step} widths={widths} onClose={onClose}>
          <PreviewStep
            title={t(template ? 'ai_tool_library_edit_template' : 'assist_template_sources_title')}
            messages={messagesHistory}
            sources={sources}
            onRemoveSource={builder.removeSource}
            onSubmit={(text) => {
              // Has to come before send, so that edits still held by the editor get into the
              // template first.
              editor.current?.flushEdits();
              void send(text);
            }}
            isLoading={isLoading}
            loadingText={t('assist_template_loading_message')}
            placeholder={t('compose_prompt_vesk_placeholder_minimal_template')}
            onShown={writeFirstVersion}
            canGoOn={!isLoading && !hasFailed && item.templateContent.trim() !== ''}
            isOutdated={isLoading && item.templateContent !== ''}
            onBack={() => setStep('sources')}
            onNext={() => setStep('save')}
          >
            <Paper>
              {item.templateContent ? (
                <MarkdownEditor
                  ref={editor}
                  namespace="TemplatePreview"
                  editable={!isLoading}
                  content={item.templateContent}
                  onChangeContent={(templateContent) => change({ templateContent })}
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
          </PreviewStep>
        </BuilderModal>
      );
    case 'save':
      return (
        <BuilderModal step={step} widths={widths} onClose={onClose}>
          <SaveStep
            labels={saveLabels}
            item={item}
            onDescribe={builder.describe}
            onShare={(accessType) => change({ accessType })}
            onBack={() => setStep('preview')}
            onCancel={() => setIsLeaving(true)}
            onSave={() => {
              // The gaps are filled at the click and not in the form, so the name field stays
              // empty until then and shows its placeholder.
              const saved = completeTemplate(item, accountId);
              logComposeEvent(templateSavedEvent({ actionType: saved.accessType }));
              onSave(saved);
            }}
          />
          <ConfirmationDialog
            isOpen={isLeaving}
            title={t('assist_cancel_templates_creation_confirm_title')}
            description={t('assist_cancel_templates_creation_confirm_description')}
            primaryButtonText={t('assist_cancel_templates_creation_confirm_primary_button_text')}
            onPrimaryButtonClick={onClose}
            secondaryButtonText={t(
              'assist_cancel_templates_creation_confirm_secondary_button_text',
            )}
            onSecondaryButtonClick={() => setIsLeaving(false)}
          />
        </BuilderModal>
      );
    default:
      // Fails to compile if BuilderStep gets a value that has no case above.
      return step satisfies never;
  }
}

/**
 * Asks for a new text and splits the answer. With isAnew the present text is left out, so the new
 * one is written from the sources and the history; isFirst only decides how the message is marked.
 */
const modify: BuilderOptions<AssistCustomTemplate>['modify'] = async (
  { id, templateContent },
  { contents, history, isFirst, isAnew },
) => {
  // Everything but the two named fields goes into the template as a change, so a field added to
  // the answer would end up there too.
  const { draftModifications, followUpSuggestions, ...changes } = await modifyTemplate({
    id,
    contents,
    history,
    templateContent: isAnew ? '' : templateContent,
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
};

/** The assistant needn't hear that it has failed. */
const explainFailure = (): ChatMessage => ({
  type: 'message',
  role: 'assistant',
  text: i18n.t('assist_templates_modification_error_msg'),
  ts: Date.now(),
  actionContext: { type: 'done' },
  ignoreMessageForPrompt: true,
});

/**
 * Recognises the messages of explainFailure by their role and flag. Setting the flag on another
 * assistant message would make it count as a failure and disable the next button.
 */
function isFailure(message: ChatMessage | undefined): boolean {
  return message?.role === 'assistant' && message.ignoreMessageForPrompt === true;
}

/**
 * Without an account the ownerId key is left out altogether; completeTemplate adds it at saving if
 * the account is known by then.
 */
function createTemplate(ownerId: string | undefined): AssistCustomTemplate {
  return {
    id: crypto.randomUUID(),
    type: 'custom',
    dataId: '',
    name: '',
    description: '',
    templateContent: '',
    sources: [],
    messagesHistory: [],
    rev: 0,
    accessType: 'individual',
    isOwned: true,
    ...(ownerId && { ownerId }),
    createdAt: Date.now(),
  };
}

/**
 * Returns a copy and leaves the item as it was. Because of ||, an empty name counts as missing and
 * becomes the translated default, while a name that was typed is kept.
 */
function completeTemplate(
  template: AssistCustomTemplate,
  accountId: string | undefined,
): AssistCustomTemplate {
  // An owner that is already set wins over the current account, so editing a template doesn't
  // change whose it is.
  const ownerId = template.ownerId || accountId;
  return {
    ...template,
    name: template.name || i18n.t('assist_new_template'),
    ...(ownerId && { ownerId }),
    createdAt: template.createdAt || Date.now(),
  };
}

/**
 * Makes lists comparable as strings. The order counts: A, B and B, A give different strings, so
 * reordered sources are taken as changed.
 */
function idsOf(sources: readonly ChatSource[]): string {
  return JSON.stringify(sources.map(getChatSourceUuid));
}
