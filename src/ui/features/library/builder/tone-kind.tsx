/*
 * Holds what is particular to tones for the generic builder, which reads the labels and calls the
 * functions here. The samples decide how far a tone has come: an empty list is blank, and one
 * sample is enough to save. modify sends the current samples along with the conversation and
 * splits the answer into a chat message and changes to the record.
 */
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { i18n } from '#i18n/i18n.ts';
import type { ComposeVoice } from '#services/compose/contract.ts';
import { ToneSamples } from '../items/tone-samples.tsx';
import { toneSavedEvent, toneSettingsEditedEvent } from '../library-events.ts';
import { showFailure } from '../modal/notices.tsx';
import { modifyVoice } from './modify-requests.ts';
import type { BuilderKind } from './tool-builder.tsx';

/** Tones are made from texts that have them. */
export const toneKind: BuilderKind<ComposeVoice> = {
  keptAs: 'tone',
  widths: { sources: 693, preview: 1083, save: 693 },
  labels: {
    create: 'compose_tones_pane_title',
    description: 'compose_tones_pane_description',
    edit: 'ai_tool_library_edit_tone',
    loading: 'compose_settings_loading_message',
    chatPlaceholder: 'compose_prompt_vesk_placeholder',
    unnamed: 'compose_new_tone',
  },
  saveLabels: {
    title: 'compose_tones_modal_stepper_save_tone_title',
    namePlaceholder: 'compose_tones_modal_stepper_name_placeholder',
    descriptionPlaceholder: 'compose_tones_modal_stepper_description_placeholder',
    share: 'compose_settings_from_sources_share_with_company_label_for_tone',
  },
  leaveLabels: {
    title: 'compose_delete_tones_confirm_title',
    description: 'compose_delete_tones_confirm_description',
    leave: 'delete',
    stay: 'cancel',
  },
  // A saved tone stays as it was, and nobody is to think that it gets deleted.
  asksForSaved: false,
  savedEvent: toneSavedEvent,
  editedEvent: toneSettingsEditedEvent,
  actionSurfaceComponent: 'compose_voices_pane',
  create: (common) => ({ ...common, redraftedSamples: [] }),
  // A record without the field is not blank, since undefined is not 0, yet canBeSaved treats it as
  // having no samples.
  isBlank: ({ redraftedSamples }) => redraftedSamples?.length === 0,
  followsSources: false,
  canBeSaved: ({ redraftedSamples = [] }) => redraftedSamples.length > 0,
  renderPreview: ({ item }) => <ToneSamples samples={item.redraftedSamples} />,

  async modify({ id, redraftedSamples: samples = [] }, { contents, history, isFirst }) {
    // The message for a first version has an empty text and is filtered out, so modifyVoice then
    // gets an empty history.
    const { draftModifications, followUpSuggestions, ...changes } = await modifyVoice({
      id,
      contents,
      history: history.filter(({ text }) => text),
      samples,
    });
    // Applies only if draftModifications has text; otherwise the type is 'error'.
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
  },
  /** Shows a notice. The chat stays as it was. */
  explainFailure() {
    showFailure('answer');
    // With undefined, send appends no reply to the history.
    return undefined;
  },
};
