/*
 * Holds the fixed choices for writing a draft, templates and tones, with the names and sample
 * texts that present them. The id lists are constants from which the id types are derived, while
 * names and samples come from functions that look up their texts at each call. Samples are built
 * by translated, which pairs an untranslated content type with a translated text. That content
 * type is also the key by which getToneSampleLabel finds a label to show.
 */
import { i18n, type PlainMessageKey } from '#i18n/i18n.ts';

/** The built-in templates for drafts. Their texts begin with "assist_templates_" and the id. */
export const DraftTemplate = [
  'faq_document',
  'team_meeting_agenda',
  'project_kickoff',
  'meeting_summary',
  'task_tracking',
  'status_report',
  'change_management_plan',
  'team_recognition_email',
  'standard_operating_procedure_sop',
  'follow_up_email',
  'meeting_scheduling_email',
  'customer_onboarding_email',
  'sales_outreach_email',
  'marketing_email_campaign',
  'marketing_blog_post',
  'sales_customer_onboarding_email',
  'customer_support_email',
  'product_release_notes',
  'analysis_report',
  'business_memo',
] as const;
export type DraftTemplateId = (typeof DraftTemplate)[number];

/** The built-in tones for drafts. */
export const presetVoiceIds = [
  'preset_neutral',
  'preset_persuasive',
  'preset_instructional',
  'preset_narrative',
  'preset_informal',
  'preset_analytical',
] as const;
/**
 * A new id in the list widens this type. getPresetVoiceNames then doesn't compile until it has a
 * name for the tone, but the samples do without one, because their record is partial.
 */
export type PresetVoiceId = (typeof presetVoiceIds)[number];

/** A text that shows how a tone sounds. */
export interface VoiceSample {
  /** Never translated: the assistant gets it too. */
  contentType: string;
  /** Markdown. */
  text: string;
}

/** The names of the tones in the user's language. */
export function getPresetVoiceNames(): Record<PresetVoiceId, string> {
  // Looked up inside the function: a constant of the module would keep the language that was set
  // when it was loaded.
  return {
    preset_neutral: i18n.t('compose_preset_neutral_tones_label_title_draft'),
    preset_persuasive: i18n.t('compose_preset_persuasive_tones_label_title_draft'),
    preset_instructional: i18n.t('compose_preset_instructional_tones_label_title_draft'),
    preset_narrative: i18n.t('compose_preset_narrative_tones_label_title_draft'),
    preset_informal: i18n.t('compose_preset_informal_tones_label_title_draft'),
    preset_analytical: i18n.t('compose_preset_analytical_tones_label_title_draft'),
  };
}

/** The texts before a tone is laid over them. */
export function getDefaultVoiceSamples(): VoiceSample[] {
  return translated([
    ['Sales Email', 'compose_voice_sample_sales_email'],
    ['Company Newsletter', 'compose_voice_sample_company_newsletter'],
    ['Analysis Report', 'compose_voice_sample_analysis_report'],
  ]);
}

/** The same texts in each tone. The neutral one leaves them as they are and has none of its own. */
export function getPresetVoiceSamples(): {
  originalSamples: VoiceSample[];
  /**
   * Partial, so a lookup can give undefined, as it does for preset_neutral. Readers then have the
   * original samples to fall back on.
   */
  redraftedSamples: Partial<Record<PresetVoiceId, VoiceSample[]>>;
} {
  // An original and its redraft belong together by contentType. The informal tone has two texts
  // for three originals, so "Analysis Report" finds no partner there. The keys of the persuasive
  // texts end in "_informative"; those of the other tones end in the tone's own name.
  return {
    originalSamples: getDefaultVoiceSamples(),
    redraftedSamples: {
      preset_persuasive: translated([
        ['Sales Email', 'compose_voice_sample_sales_email_informative'],
        ['Company Newsletter', 'compose_voice_sample_company_newsletter_informative'],
        ['Analysis Report', 'compose_voice_sample_analysis_report_informative'],
      ]),
      preset_instructional: translated([
        ['Sales Email', 'compose_voice_sample_sales_email_instructional'],
        ['Company Newsletter', 'compose_voice_sample_company_newsletter_instructional'],
        ['Analysis Report', 'compose_voice_sample_analysis_report_instructional'],
      ]),
      preset_narrative: translated([
        ['Sales Email', 'compose_voice_sample_sales_email_narrative'],
        ['Company Newsletter', 'compose_voice_sample_company_newsletter_narrative'],
        ['Analysis Report', 'compose_voice_sample_analysis_report_narrative'],
      ]),
      // A report isn't written like this.
      preset_informal: translated([
        ['Sales Email', 'compose_voice_sample_sales_email_informal'],
        ['Company Newsletter', 'compose_voice_sample_company_newsletter_informal'],
      ]),
      preset_analytical: translated([
        ['Sales Email', 'compose_voice_sample_sales_email_analytical'],
        ['Company Newsletter', 'compose_voice_sample_company_newsletter_analytical'],
        ['Analysis Report', 'compose_voice_sample_analysis_report_analytical'],
      ]),
    },
  };
}

/**
 * The keys must equal the content types of the samples to the letter, capitals and spaces
 * included. A sample of a new type needs an entry here, or getToneSampleLabel throws for it.
 */
const sampleLabels: Readonly<Record<string, PlainMessageKey>> = {
  'Case Study': 'ai_tool_library_tone_sample_case_study',
  'Sales Email': 'ai_tool_library_tone_sample_sales_email',
  'Company Newsletter': 'ai_tool_library_tone_sample_company_newsletter',
  'Analysis Report': 'ai_tool_library_tone_sample_analysis_report',
  'Blog Post': 'ai_tool_library_tone_sample_blog_post',
};

/** @param contentType of a sample. */
export function getToneSampleLabel(contentType: string): string {
  // A plain lookup would also find what objects inherit: "toString" would give a function, which
  // passes the check below and ends up as a message key.
  const key = Object.hasOwn(sampleLabels, contentType) ? sampleLabels[contentType] : undefined;
  if (!key) throw new Error(`Unknown ComposeVoicePreviewContentType: ${contentType}`);
  return i18n.t(key);
}

/**
 * The type of the key lets the compiler refuse a text that doesn't exist.
 */
function translated(samples: (readonly [string, PlainMessageKey])[]): VoiceSample[] {
  return samples.map(([contentType, key]) => ({ contentType, text: i18n.t(key) }));
}
