/*
 * Translates a selection and the draft's text into what the agent is told. Ids are looked up in
 * the user's lists, while built-in templates and preset voices get their names from the catalogue.
 * What isn't found becomes an empty string or list, so each field is present in the JSON.
 */
import { getPresetVoiceNames } from '#chat-model/draft-catalogue.ts';
import type { UsedTemplate, UsedVoice } from '#chat-model/markdown-draft.ts';
import {
  getTemplateTitleAndDescription,
  isBuiltInTemplateId,
  isPresetVoiceId,
} from '#typeahead/draft-presets.ts';

/** What a draft is written by. */
export interface WriteSelection {
  /** Null for no template, which is a choice too; undefined before the user has chosen. */
  templateId?: string | null;
  voiceId?: string;
}

/** What the agent "write" is told beside the message, by its own names. */
export interface WriteAgentPayload {
  markdownContent: string;
  customTemplateContent: string;
  templateId: string;
  templateDisplayName: string;
  customVoiceSamples: string[];
  voiceId: string;
  voiceDisplayName: string;
}

/**
 * A list may be undefined; `createWritePayload` then treats it as empty.
 */
export interface WriteLists {
  templates: readonly UsedTemplate[] | undefined;
  voices: readonly UsedVoice[] | undefined;
}

export function createWritePayload(
  { templateId, voiceId }: WriteSelection,
  markdownContent: string,
  { templates = [], voices = [] }: WriteLists,
): WriteAgentPayload {
  const template = templates.find(({ id }) => id === templateId);
  const voice = voices.find(({ id }) => id === voiceId);
  // An id missing from its list is still sent, with empty content. Null and undefined both end as
  // '', so the agent cannot tell "no template" from "not chosen".
  return {
    markdownContent,
    customTemplateContent: template?.templateContent ?? '',
    templateId: templateId ?? '',
    templateDisplayName: templateId ? nameOfTemplate(templateId, templates) : '',
    customVoiceSamples: voice?.redraftedSamples?.map(({ text }) => text) ?? [],
    voiceId: voiceId ?? '',
    voiceDisplayName: voiceId ? nameOfVoice(voiceId, voices) : '',
  };
}

/**
 * Built-in ids come first, so an entry in the list with the same id would not change the name. An
 * unknown id gives ''.
 */
export function nameOfTemplate(id: string, templates: readonly UsedTemplate[]): string {
  if (isBuiltInTemplateId(id)) return getTemplateTitleAndDescription(id).name;
  return templates.find((template) => template.id === id)?.name ?? '';
}

/**
 * Works like `nameOfTemplate`, with presets before the list.
 */
export function nameOfVoice(id: string, voices: readonly UsedVoice[]): string {
  if (isPresetVoiceId(id)) return getPresetVoiceNames()[id];
  return voices.find((voice) => voice.id === id)?.name ?? '';
}
