/*
 * Gives a tone's description in one sentence: a translated message for a preset id, and for other
 * tones the text stored with them.
 */
import type { PresetVoiceId } from '#chat-model/draft-catalogue.ts';
import { type PlainMessageKey, t } from '#i18n/i18n.ts';
import { isPresetVoiceId } from '#typeahead/draft-presets.ts';
import type { LibraryTone } from './library-item.ts';

/**
 * The Record type demands an entry for each PresetVoiceId, so a new preset without a message fails
 * to compile.
 */
const presetDescriptions: Record<PresetVoiceId, PlainMessageKey> = {
  preset_neutral: 'compose_preset_neutral_tones_label_description',
  preset_persuasive: 'compose_preset_persuasive_tones_label_description',
  preset_instructional: 'compose_preset_instructional_tones_label_description',
  preset_narrative: 'compose_preset_narrative_tones_label_description',
  preset_informal: 'compose_preset_informal_tones_label_description',
  preset_analytical: 'compose_preset_analytical_tones_label_description',
};

/** How it sounds, in a sentence. The built-in tones are told without one. */
export function describeTone({ id, description }: LibraryTone): string {
  // The id decides: a preset's own description field is passed over.
  return isPresetVoiceId(id) ? t(presetDescriptions[id]) : description;
}
