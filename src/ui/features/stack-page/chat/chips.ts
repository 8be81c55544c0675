/*
 * Decides what a chat about a stack offers before anything has been said: a title, a hint and
 * chips with questions. chatBeginningOf chooses by the kind and the name of the stack and falls
 * back to the usual chips. The texts are message keys that the components translate when they draw
 * them, and suggestionTypeOf derives the name for events from the same label key.
 */
import type { Stack } from '#api/records/stack.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { isWelcomeStack } from '#stack-model/stack.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Calendar, Clock, Document, Sparkles, Star } from '#ui/design/icons/glyphs.ts';

/** A question that a chat about a stack can begin with. */
export interface StackChip {
  /**
   * Also the React key of the button and the origin of the event name, so it must differ from the
   * other labels of the same beginning.
   */
  label: PlainMessageKey;
  /** The question that is asked, unless it is the label. */
  query?: PlainMessageKey;
  glyph: Glyph;
}

export interface ChatBeginning {
  /**
   * Without a title the user is greeted by name. ExistingStackEmptyChatInstructions also offers
   * suggested questions only when there is none.
   */
  title?: PlainMessageKey;
  description?: PlainMessageKey;
  chips: readonly StackChip[];
}

const usual: ChatBeginning = {
  chips: [
    { label: 'assistant_empty_chat_promotion_summarize_stack', glyph: Sparkles },
    { label: 'stack_chip_whats_new', query: 'stack_chip_whats_new_query', glyph: Clock },
    { label: 'stack_chip_up_to_date', query: 'stack_chip_up_to_date_query', glyph: Star },
    {
      label: 'stack_chip_executive_summary',
      query: 'stack_chip_executive_summary_query',
      glyph: Document,
    },
    {
      label: 'stack_chip_meeting_agenda',
      query: 'stack_chip_meeting_agenda_query',
      glyph: Calendar,
    },
  ],
};

/** Of the stacks that new users find, by their names. */
const ofSamples: Readonly<Record<string, ChatBeginning>> = {
  'Marketing Campaign (Sample)': {
    title: 'demo_stack_title_marketing',
    description: 'demo_stack_description_marketing',
    chips: [
      demoChip('demo_stack_chip_campaign_objectives', 'demo_stack_chip_campaign_objectives_query'),
      demoChip('demo_stack_chip_performing', 'demo_stack_chip_performing_query'),
      demoChip(
        'demo_stack_chip_summarize_leadership',
        'demo_stack_chip_summarize_leadership_query',
      ),
    ],
  },
  'Company handbook (Sample)': {
    title: 'demo_stack_title_handbook',
    description: 'demo_stack_description_handbook',
    chips: [
      demoChip('demo_stack_chip_highlight_managers', 'demo_stack_chip_highlight_managers_query'),
      demoChip('demo_stack_chip_week1_tasklist', 'demo_stack_chip_week1_tasklist_query'),
      demoChip('demo_stack_chip_company_values', 'demo_stack_chip_company_values_query'),
    ],
  },
  'Client project (Sample)': {
    title: 'demo_stack_title_project',
    description: 'demo_stack_description_project',
    chips: [
      demoChip('demo_stack_chip_project_brief', 'demo_stack_chip_project_brief_query'),
      demoChip('demo_stack_chip_project_risks', 'demo_stack_chip_project_risks_query'),
      demoChip('demo_stack_chip_decision_process', 'demo_stack_chip_decision_process_query'),
    ],
  },
};

/** What events call it, such as "whats_new" or "demo_project_risks". */
export function suggestionTypeOf({ label }: StackChip): string {
  // Both patterns are tied to the start, so a label loses one prefix at most:
  // "demo_stack_chip_performing" becomes "demo_performing", which the second pattern leaves alone,
  // and "assistant_empty_chat_promotion_summarize_stack" becomes "summarize_stack".
  return label
    .replace(/^demo_stack_chip_/, 'demo_')
    .replace(/^(?:stack_chip|assistant_empty_chat_promotion)_/, '');
}

/** What the user can begin a chat about a stack with. */
export function chatBeginningOf(stack: Stack | undefined): ChatBeginning {
  const name = stack?.stack_data?.name ?? '';
  // Both conditions are needed: a user may give a stack of their own the name of a sample, and a
  // name may equal a property that objects inherit.
  return isWelcomeStack(stack) && Object.hasOwn(ofSamples, name)
    ? (ofSamples[name] ?? usual)
    : usual;
}

/**
 * Must stay a function declaration: ofSamples calls it further up while the module loads, which
 * works only because declarations are hoisted.
 */
function demoChip(label: PlainMessageKey, query: PlainMessageKey): StackChip {
  return { label, query, glyph: Sparkles };
}
