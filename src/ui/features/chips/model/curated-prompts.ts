/*
 * Keeps the ready-made prompts as message keys and turns them into texts with the translator of
 * the caller. One table covers each kind of chip, the other only the kinds that are of use without
 * connected apps; it shares the lists for write and organize with the first, so a change there
 * shows in both. Both tables go through the same translation, which runs anew on each call. The
 * lists of kinds at the end choose from the result, and their order is the order of the chips.
 */
import type { PlainMessageKey, Translate } from '#i18n/i18n.ts';
import type { SmartChipKind } from './chip-kinds.ts';
import type { ChipPrompt, GroupedPrompts } from './smart-chip.ts';

/** A label, and what is sent in its place where it doesn't say it all. */
type CuratedPrompt = readonly [label: PlainMessageKey, sent?: PlainMessageKey];

/** Prompts for everybody. */
const curated: Readonly<Record<SmartChipKind, readonly CuratedPrompt[]>> = {
  chat: [
    ['smart_prompt_attention'],
    ['smart_prompt_promised_tasks'],
    ['smart_prompt_project_experts'],
    ['smart_prompt_decisions_of_discussions'],
    ['smart_prompt_messages_waiting'],
    ['smart_prompt_next_task'],
  ],
  prepare: [
    ['smart_prompt_next_meeting'],
    ['smart_prompt_people_of_meetings'],
    ['smart_prompt_meeting_agenda'],
    ['smart_prompt_open_points_of_meeting'],
    ['smart_prompt_documents_to_read'],
    ['smart_prompt_decisions_of_meeting'],
  ],
  analyze: [
    ['smart_prompt_progress_of_projects'],
    ['smart_prompt_oldest_tasks'],
    ['smart_prompt_project_risks'],
    ['smart_prompt_budget'],
  ],
  catch_up: [
    ['smart_prompt_what_happened_yesterday'],
    ['smart_prompt_project_changes'],
    ['smart_prompt_missed_meetings'],
    ['smart_prompt_busiest_discussion'],
    ['smart_prompt_changed_documents'],
    ['smart_prompt_what_happened_while_away'],
  ],
  status: [
    ['smart_prompt_most_important_project'],
    ['smart_prompt_finished_tasks'],
    ['smart_prompt_open_tasks'],
    ['smart_prompt_what_blocks_tasks'],
    ['smart_prompt_next_steps'],
    ['smart_prompt_work_of_colleagues'],
  ],
  insights: [
    ['smart_prompt_longest_discussion'],
    ['smart_prompt_latest_document'],
    ['smart_prompt_topics_of_meetings'],
    ['smart_prompt_takeaways_of_meeting'],
    ['smart_prompt_goals_of_projects'],
    ['smart_prompt_customer_wishes'],
  ],
  research: [
    ['smart_prompt_plans'],
    ['smart_prompt_customers'],
    ['smart_prompt_latest_presentation'],
    ['smart_prompt_price_documents'],
    ['smart_prompt_documents_for_meeting'],
    ['smart_prompt_recordings'],
  ],
  write: [
    ['smart_prompt_team_update', 'smart_prompt_team_update_text'],
    ['smart_prompt_moved_deadline', 'smart_prompt_moved_deadline_text'],
    ['smart_prompt_project_plan', 'smart_prompt_project_plan_text'],
    ['smart_prompt_new_proposal', 'smart_prompt_new_proposal_text'],
    ['smart_prompt_notes_of_meeting', 'smart_prompt_notes_of_meeting_text'],
    ['smart_prompt_invitation', 'smart_prompt_invitation_text'],
  ],
  // What is sent becomes the name of the stack.
  organize: [
    ['smart_prompt_whole_project', 'smart_prompt_whole_project_text'],
    ['smart_prompt_new_colleague', 'smart_prompt_new_colleague_text'],
    ['smart_prompt_customer_documents', 'smart_prompt_customer_documents_text'],
    ['smart_prompt_event', 'smart_prompt_event_text'],
    ['smart_prompt_essential_files', 'smart_prompt_essential_files_text'],
    ['smart_prompt_articles', 'smart_prompt_articles_text'],
  ],
};

/** For users without connected apps: what the files of their team can answer. */
const connectorless: Partial<typeof curated> = {
  chat: [
    ['smart_prompt_abilities'],
    ['smart_prompt_goals_of_projects'],
    ['smart_prompt_decisions_of_discussions'],
    ['smart_prompt_next_steps'],
  ],
  research: [
    ['smart_prompt_changed_documents'],
    ['smart_prompt_recordings'],
    ['smart_prompt_price_documents'],
  ],
  write: curated.write,
  organize: curated.organize,
};

/**
 * Has a list for each kind, which buildSmartChips relies on when it looks up a kind to fill up its
 * prompts.
 */
export function getCuratedPrompts(t: Translate): GroupedPrompts {
  return translate(curated, t);
}

/**
 * Kinds without an entry are absent here, not empty. chooseSmartChips goes through all kinds and
 * skips the absent ones, which leaves chat, research, write and organize.
 */
export function getConnectorlessPrompts(t: Translate): Partial<GroupedPrompts> {
  return translate(connectorless, t);
}

/**
 * An entry with one key sends its label: 'smart_prompt_budget' gives label and prompt the same
 * text, and the topic "smart prompt budget". With two keys the second is what is sent, while the
 * topic still comes from the first. Being made from the key and not from the translation, the
 * topic is the same in each language.
 */
function translate<Kinds extends Partial<typeof curated>>(prompts: Kinds, t: Translate) {
  const groups = Object.entries(prompts).map(([kind, list]) => [
    kind,
    list.map(
      ([label, sent = label]): ChipPrompt => ({
        label: t(label),
        prompt: t(sent),
        topic: label.replaceAll('_', ' '),
      }),
    ),
  ]);
  // Object.entries and Object.fromEntries lose the exact keys, so the type is asserted. It holds
  // because the keys come from the table itself and each list is mapped one to one.
  return Object.fromEntries(groups) as Record<keyof Kinds & SmartChipKind, ChipPrompt[]>;
}

/** Whose chips users see before enough is known of them. */
export const firstDayKinds: readonly SmartChipKind[] = [
  'chat',
  'prepare',
  'catch_up',
  'status',
  'write',
  'organize',
];
/**
 * Differs from the first day in one place: insights instead of status. New users get the whole
 * list, whereas the list of the first day is also cut to the available room when it serves
 * long-time users without questions of their own.
 */
export const firstWeekKinds: readonly SmartChipKind[] = [
  'chat',
  'prepare',
  'catch_up',
  'insights',
  'write',
  'organize',
];
