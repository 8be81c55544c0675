/*
 * Gives the built-in draft templates and preset voices the names, descriptions and texts the
 * interface shows. Both start from the id lists of the draft catalogue. The two guards narrow a
 * stored string to such an id, which the lookups by id rely on.
 */
import {
  DraftTemplate,
  type DraftTemplateId,
  getPresetVoiceNames,
  getPresetVoiceSamples,
  type PresetVoiceId,
  presetVoiceIds,
  type VoiceSample,
} from '#chat-model/draft-catalogue.ts';
import { t } from '#i18n/i18n.ts';

export interface BuiltInTemplate {
  id: DraftTemplateId;
  type: 'default';
  name: string;
  description: string;
  templateContent: string;
  contentType: DraftTemplateId;
}

export interface PresetVoice {
  id: PresetVoiceId;
  dataId: PresetVoiceId;
  name: string;
  /**
   * Typed as the empty string, so a preset voice can't carry a description.
   */
  description: '';
}

export function isBuiltInTemplateId(id: string): id is DraftTemplateId {
  // Compared one by one, since includes on a list of literal ids wouldn't accept any string.
  return DraftTemplate.some((template) => template === id);
}

/** All of them in the language of the moment. */
export function getBuiltInTemplates(): BuiltInTemplate[] {
  // Built anew at each call; a list kept from before would stay in the old language after a
  // switch.
  return DraftTemplate.map((id) => ({
    id,
    type: 'default',
    ...getTemplateTitleAndDescription(id),
    templateContent: getTemplateContent(id),
    contentType: id,
  }));
}

export function getTemplateTitleAndDescription(id: DraftTemplateId) {
  return {
    name: t(`assist_templates_${id}_title`),
    description: t(`assist_templates_${id}_description`),
  };
}

function getTemplateContent(id: DraftTemplateId): string {
  // Text keys are made from the id, so a new template needs four texts: title, description,
  // content and prompt.
  return t(`assist_templates_${id}_content`);
}

/** What one would write to the assistant to get such a draft. */
export function getTemplateHelpMeDraftPrompt(id: DraftTemplateId): string {
  return t(`assist_templates_${id}_help_me_draft_prompt`);
}

export function isPresetVoiceId(id: string): id is PresetVoiceId {
  return presetVoiceIds.some((preset) => preset === id);
}

export function getPresetVoices(): PresetVoice[] {
  const names = getPresetVoiceNames();
  return presetVoiceIds.map((id) => ({ id, dataId: id, name: names[id], description: '' }));
}

interface SampledVoice {
  id: string;
  originalSamples?: VoiceSample[] | undefined;
  redraftedSamples?: VoiceSample[] | undefined;
}

/** A built-in tone gets the texts that show how it sounds, unless it has some. */
export function withPresetVoiceSamples<Voice extends SampledVoice>(voice: Voice): Voice {
  // Only redrafted samples count as having some: a preset with just original ones gets both lists
  // replaced.
  if (!isPresetVoiceId(voice.id) || voice.redraftedSamples?.length) return voice;
  const { originalSamples, redraftedSamples } = getPresetVoiceSamples();
  return { ...voice, originalSamples, redraftedSamples: redraftedSamples[voice.id] ?? [] };
}
