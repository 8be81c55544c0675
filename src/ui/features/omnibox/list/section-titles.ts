/*
 * Maps each section of the results to the message key of its title, which the list translates when
 * it draws the section's first row.
 */
import type { PlainMessageKey } from '#i18n/i18n.ts';
import type { SectionId } from '#typeahead/model.ts';

/**
 * The `Record` type demands an entry for every `SectionId`, so a new section without a title fails
 * the type check.
 */
export const sectionTitles: Readonly<Record<SectionId, PlainMessageKey>> = {
  find: 'omnibox_section_find',
  pickBackUp: 'omnibox_section_pick_back_up',
  'get-started': 'omnibox_section_get_started',
  'keep-exploring': 'omnibox_section_keep_exploring',
  recommended: 'omnibox_section_recommended',
  recent: 'omnibox_section_recent',
  'ask-vesk': 'omnibox_section_ask_vesk',
  ask: 'omnibox_section_ask',
  organize: 'omnibox_section_organize',
  create: 'omnibox_section_create',
  suggested: 'omnibox_section_suggested',
  'draft-from-template': 'omnibox_section_draft_from_template',
  'draft-from-tone': 'omnibox_section_draft_from_tone',
  'draft-from-source': 'omnibox_section_draft_from_source',
  'dynamic-suggestions': 'omnibox_section_dynamic_suggestions',
};
