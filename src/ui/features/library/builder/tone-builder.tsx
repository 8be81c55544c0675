/*
 * Makes a new tone or edits a saved one in a modal with three steps: sources, preview and save.
 * The record lives in useBuilderRecord, outside the steps, so moving back and forth loses nothing.
 * Text sent in the preview goes through modify, whose answer is merged into the record and whose
 * message joins the chat. Saving hands a completed copy to onSave and closes the builder once that
 * resolves.
 */
import { useCallback, useState } from 'react';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { i18n } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalErrorSilently } from '#runtime/errors/report.ts';
import type { ComposeVoice } from '#services/compose/contract.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { ToneSamples } from '../items/tone-samples.tsx';
import { toneSavedEvent, toneSettingsEditedEvent } from '../library-events.ts';
import { showFailure } from '../modal/notices.tsx';
import { BuilderModal } from './builder-modal.tsx';
import type { BuilderStep } from './builder-steps.tsx';
import { modifyVoice } from './modify-requests.ts';
import { PreviewStep } from './preview-step.tsx';
import { SaveStep } from './save-step.tsx';
import { SourcesStep } from './sources-step.tsx';
import { type BuilderOptions, useBuilderRecord } from './use-builder-record.ts';

export interface ToneBuilderProps {
  /** Absent for a new one. */
  tone: ComposeVoice | undefined;
  onClose: () => void;
  /** Fails when the cloud refuses. */
  onSave: (tone: ComposeVoice) => Promise<void>;
  logComposeEvent: LogComposeEvent;
}

const widths = { sources: 693, preview: 1083, save: 693 };
const saveLabels = {
  title: 'compose_tones_modal_stepper_save_tone_title',
  namePlaceholder: 'compose_tones_modal_stepper_name_placeholder',
  descriptionPlaceholder: 'compose_tones_modal_stepper_description_placeholder',
  share: 'compose_settings_from_sources_share_with_company_label_for_tone',
} as const;

/** Makes a tone from texts that have it, by talking about it. */
export function ToneBuilder({ tone, onClose, onSave, logComposeEvent }: ToneBuilderProps) {
  const { t } = useTranslation();
  // May still be undefined when createTone runs. completeTone gets it again at save time, so an
  // account that is known by then still becomes the owner.
  const accountId = useAccount()?.account_id;
  // A saved tone opens at the last step, from which the user can go back to the preview and then
  // to the sources.
  const [step, setStep] = useState<BuilderStep>(tone ? 'save' : 'sources');
  const [isLeaving, setIsLeaving] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  const builder = useBuilderRecord<ComposeVoice>({
    // The default stands before the spread, so an accessType that the saved tone carries wins over
    // 'individual'.
    first: () => (tone ? { accessType: 'individual', ...tone } : createTone(accountId)),
    modify,
    explainFailure,
    editedEvent: toneSettingsEditedEvent,
    logComposeEvent,
    actionSurfaceComponent: 'compose_voices_pane',
  });
  const { item, isLoading, send } = builder;
  const { sources, messagesHistory = [], redraftedSamples } = item;
  // Needs a samples list that is there and empty. Without the field the test is undefined === 0,
  // which is false, so such a tone does not count as new.
  const isNew = messagesHistory.length === 0 && redraftedSamples?.length === 0;
  // Asks for a first version with an empty text. For that, send adds no user message, but the
  // reply lands in messagesHistory, so after an answer isNew is false and coming back to the
  // preview asks for nothing. While a request runs, isLoading holds back a second one.
  const writeFirstSamples = useCallback(() => {
    if (isNew && !isLoading) void send();
  }, [isNew, isLoading, send]);

  const save = async () => {
    logComposeEvent(toneSavedEvent({ actionType: item.accessType }));
    setIsSaving(true);
    try {
      await onSave(completeTone(item, accountId));
      // Has to stay behind the await: when onSave rejects, this is skipped and the builder remains
      // open with its record, ready for another try.
      onClose();
    } catch (error) {
      setIsSaving(false);
      reportNonFatalErrorSilently(ensureErrorObject(error), i18n.t('generic_error_message'), {
        feature: 'compose_assistant',
        operation: 'save_voice',
        source: 'user_action',
      });
    }
  };

  switch (step) {
    case 'sources':
      return (
        <BuilderModal step={step} widths={widths} onClose={onClose}>
          <SourcesStep
            titleKey="compose_tones_pane_title"
            descriptionKey="compose_tones_pane_description"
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
            title={t(tone ? 'ai_tool_library_edit_tone' : 'compose_tones_pane_title')}
            messages={messagesHistory}
            sources={sources}
            onRemoveSource={builder.removeSource}
            onSubmit={(text) => void send(text)}
            isLoading={isLoading}
            loadingText={t('compose_settings_loading_message')}
            placeholder={t('compose_prompt_vesk_placeholder')}
            onShown={writeFirstSamples}
            canGoOn={!isLoading}
            isOutdated={isLoading}
            onBack={() => setStep('sources')}
            onNext={() => setStep('save')}
          >
            <ToneSamples samples={redraftedSamples} />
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
            onShare={(accessType) => builder.change({ accessType })}
            onBack={() => setStep('preview')}
            // A saved tone stays as it was; only the work on a new one would be lost.
            onCancel={tone ? onClose : () => setIsLeaving(true)}
            onSave={() => void save()}
            isSaving={isSaving}
          />
          <ConfirmationDialog
            isOpen={isLeaving}
            tone="destructive"
            title={t('compose_delete_tones_confirm_title')}
            description={t('compose_delete_tones_confirm_description')}
            primaryButtonText={t('delete')}
            onPrimaryButtonClick={onClose}
            secondaryButtonText={t('cancel')}
            onSecondaryButtonClick={() => setIsLeaving(false)}
          />
        </BuilderModal>
      );
    // Type checking fails here when BuilderStep gains a member without a case above.
    default:
      return step satisfies never;
  }
}

const modify: BuilderOptions<ComposeVoice>['modify'] = async (
  { id },
  { contents, history, isFirst },
) => {
  // What is left in changes gets merged into the tone, so the two fields that belong to the chat
  // message are taken out first. Messages without text are dropped from the history: the first
  // request holds a single message with the text '', so modifyVoice gets an empty list and works
  // from the contents.
  const { draftModifications, followUpSuggestions, ...changes } = await modifyVoice({
    id,
    contents,
    history: history.filter(({ text }) => text),
  });
  // isFirst means that the chat was empty before this request. Without draftModifications the
  // message shows the generic error and has the type 'error', whichever of the two was picked
  // here.
  const type = isFirst ? 'tone_generated' : 'tone_updated';
  const message: ChatMessage = {
    type: 'message',
    role: 'assistant',
    text: draftModifications || i18n.t('compose_generic_error'),
    ts: Date.now(),
    actionContext: { type: draftModifications ? type : 'error' },
    followUpSuggestions,
  };
  return { message, changes };
};

/** The chat stays as it was. */
function explainFailure(): undefined {
  showFailure();
}

/**
 * redraftedSamples has to begin as an empty list, because isNew compares its length with 0.
 * Without an account the ownerId key is left out rather than set to undefined.
 */
function createTone(ownerId: string | undefined): ComposeVoice {
  return {
    id: crypto.randomUUID(),
    dataId: '',
    name: '',
    description: '',
    sources: [],
    messagesHistory: [],
    redraftedSamples: [],
    rev: 0,
    accessType: 'individual',
    isOwned: true,
    ...(ownerId && { ownerId }),
    createdAt: Date.now(),
  };
}

/**
 * Fills only what is empty. A tone owned by 'a' and saved from account 'b' keeps 'a', and an
 * existing name or creation time stays too.
 */
function completeTone(tone: ComposeVoice, accountId: string | undefined): ComposeVoice {
  const ownerId = tone.ownerId || accountId;
  return {
    ...tone,
    name: tone.name || i18n.t('compose_new_tone'),
    ...(ownerId && { ownerId }),
    createdAt: tone.createdAt || Date.now(),
  };
}
