/*
 * Turns the choice of a tone or template into the translated sentence that stands for the user's
 * request. Both functions test for a built-in id first and search the given list only after that,
 * so a custom entry can't replace a built-in one by sharing its id. An id that is found in neither
 * place throws.
 */
import type { PresetVoiceId } from '#chat-model/draft-catalogue.ts';
import { i18n, type PlainMessageKey } from '#i18n/i18n.ts';
import type { AssistCustomTemplate, ComposeVoice } from '#services/compose/contract.ts';
import {
  getTemplateTitleAndDescription,
  isBuiltInTemplateId,
  isPresetVoiceId,
} from '#typeahead/draft-presets.ts';

/**
 * The `Record` type demands a key for each preset voice, so a new preset doesn't compile until it
 * has its sentence here.
 */
const presetRequests: Record<PresetVoiceId, PlainMessageKey> = {
  preset_neutral: 'compose_rewrite_message_tones_neutral',
  preset_persuasive: 'compose_rewrite_message_tones_persuasive',
  preset_instructional: 'compose_rewrite_message_tones_instructional',
  preset_narrative: 'compose_rewrite_message_tones_narrative',
  preset_informal: 'compose_rewrite_message_tones_informal',
  preset_analytical: 'compose_rewrite_message_tones_analytical',
};

/** What the user would say to have the draft in another tone. */
export function getToneRewriteMessage(
  voiceId: string,
  voices: readonly Pick<ComposeVoice, 'id' | 'name'>[],
): string {
  if (isPresetVoiceId(voiceId)) return i18n.t(presetRequests[voiceId]);
  const voice = voices.find(({ id }) => id === voiceId);
  // With the id 'mine' and an empty list, this throws instead of asking for a tone without a name.
  if (!voice) throw new Error(`rewriting for unknown voice id: ${voiceId}`);
  return i18n.t('compose_rewrite_message_tones_custom', { toneName: voice.name });
}

/** The same for another template. */
export function getTemplateRewriteMessage(
  templateId: string,
  templates: readonly Pick<AssistCustomTemplate, 'id' | 'name'>[],
): string {
  if (isBuiltInTemplateId(templateId)) {
    const { name: templateName } = getTemplateTitleAndDescription(templateId);
    return i18n.t('assist_template_rewrite_message_default', { templateName });
  }
  const template = templates.find(({ id }) => id === templateId);
  if (!template) throw new Error(`rewriting for unknown template id: ${templateId}`);
  return i18n.t('assist_template_rewrite_message_custom', { templateName: template.name });
}
