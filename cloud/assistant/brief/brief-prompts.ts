/*
 * Keeps the built-in prompts for daily briefs and lets developers replace the editable middle part
 * of each, while prefix and suffix stay fixed. Replacements are stored per account and only ever
 * added, so the newest one for a prompt counts and the older ones form its history. The routes and
 * the function that hands the lines to the brief both go through the same history, so they agree
 * on which replacement is current.
 */
import { randomUUID } from 'node:crypto';
import { CloudError } from '../../cloud-error.ts';
import type { RouteHandlers } from '../../cloud-part.ts';
import type { RequestContext } from '../../request-context.ts';

interface BriefPrompt {
  id: string;
  kind: 'cards' | 'narrative';
  role: string;
  prefix: string;
  editable: string;
  suffix: string;
}

const cards = {
  kind: 'cards',
  role: 'Finds what needs the user today.',
  prefix: 'You prepare the day of somebody who works with others.',
  editable: 'Choose at most ten things. What others wait for comes first.',
  suffix: 'Answer with one JSON object that has the list "cards", and nothing else.',
} as const;

const narrative = {
  kind: 'narrative',
  role: 'Tells the cards in a few sentences.',
  prefix: 'These are the cards of the day:\n{{cards}}',
  editable: 'Tell them in three short paragraphs.',
  suffix: 'Write markdown. Link each source where you use it.',
} as const;

/** The prompts that briefs are written by. Agents have their own ones. */
export const prompts: readonly BriefPrompt[] = [
  { id: 'daily_brief', ...cards },
  { id: 'daily_brief_agentic', ...cards },
  { id: 'daily_brief_narrative', ...narrative },
  { id: 'daily_brief_agentic_narrative', ...narrative },
];

interface Override {
  promptId: string;
  text: string;
  /** Milliseconds since the epoch. */
  createdAt: number;
}

const overrides = ({ store, user }: RequestContext) =>
  store.records<Override>('brief-prompt-override', user.accountId);

/** Newest first. */
function historyOf(promptId: string, context: RequestContext) {
  // The order rests on the store listing records oldest first; createdAt is not compared.
  // Filtering makes a new array, so reversing it in place leaves the store's list alone.
  return overrides(context)
    .list()
    .filter(({ value }) => value.promptId === promptId)
    .reverse();
}

/** The lines that developers have put in place of a prompt's own. */
export function overridesOf(promptId: string, context: RequestContext): string[] {
  // "Hide trends\nBegin with tasks" gives two entries, each judged as a wish of its own. Without
  // an override the list is empty, and the default text is not used instead.
  return historyOf(promptId, context)[0]?.value.text.split('\n') ?? [];
}

export const promptRoutes: RouteHandlers = {
  controlCenterGetDailyBriefingPrompts: (_, context) => ({
    prompts: prompts.map(({ id, role, prefix, editable, suffix }) => {
      // Only a missing record counts as not overridden: an override with empty text is still shown
      // as the current one.
      const [override] = historyOf(id, context);
      return {
        prompt_id: id,
        is_overridden: override !== undefined,
        role_description: role,
        fixed_prefix: prefix,
        current_editable: override?.value.text ?? editable,
        editable_default: editable,
        fixed_suffix: suffix,
      };
    }),
    overrides_fingerprint: fingerprint(context),
  }),

  controlCenterDebugSetDailyBriefingPrompt({ prompt_id: promptId, override_text: text }, context) {
    // Checked before anything is stored, so an unknown prompt leaves no record behind.
    if (!prompts.some(({ id }) => id === promptId)) throw new CloudError('unknown_prompt', 404);
    // A fresh id for each call adds a record instead of replacing the last one. The history gives
    // the same id back as batch_id.
    const id = randomUUID();
    overrides(context).put(id, { promptId, text, createdAt: Date.now() });
    return { batch_id: id, overrides_fingerprint: fingerprint(context) };
  },

  controlCenterListDailyBriefingPromptHistory: ({ prompt_id: promptId, limit }, context) => ({
    entries: historyOf(promptId, context)
      .slice(0, limit)
      .map(({ id, value }) => ({
        created_at_ms: value.createdAt,
        created_via: 'prompt lab',
        batch_id: id,
        override_text: value.text,
      })),
  }),
};

/**
 * Counts the overrides of all prompts of the account together. As the route reads it after its
 * put, a third override is answered with "3".
 */
const fingerprint = (context: RequestContext) => String(overrides(context).list().length);
