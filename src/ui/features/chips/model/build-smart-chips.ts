/*
 * Turns prompts grouped by kind into chips, and derives prompts for writing from what the user
 * asks about other things. Both paths put the user's own prompts first and fill up with curated
 * ones below the same threshold. Labels, compared without regard to case, decide what counts as a
 * duplicate.
 */
import { type SmartChipKind, smartChipKinds } from './chip-kinds.ts';
import type { ChipPrompt, GroupedPrompts, SmartChip } from './smart-chip.ts';

/** With fewer of its own prompts a kind gets the curated ones too. */
const enoughPrompts = 6;
const maxPrompts = 10;

/** A chip for each kind that has prompts. */
export function buildSmartChips(
  grouped: GroupedPrompts,
  curated: GroupedPrompts,
  isWanted: (kind: SmartChipKind) => boolean = () => true,
): SmartChip[] {
  // Goes by the user's prompts alone: a kind without any gets no chip, even if there are curated
  // ones for it.
  return smartChipKinds
    .filter((kind) => grouped[kind].length > 0 && isWanted(kind))
    .map((id) => {
      const own = grouped[id];
      // Five of the user's own and six new curated ones make eleven, of which the last is cut off;
      // six of the user's own stay as they are.
      const prompts = own.length < enoughPrompts ? addNew(own, curated[id]) : own;
      return { id, prompts: prompts.slice(0, maxPrompts) };
    });
}

interface Template {
  triggers: string;
  connectors: string;
  label: (subject: string) => string;
  prompt: (subject: string) => string;
}

/**
 * The order matters: derivePrompt takes the first template that fits and gives a new label.
 */
const templates: readonly Template[] = [
  {
    triggers: 'what happened|what changed|catch me up|summarize|recap',
    connectors: 'on|in|about|for',
    label: (subject) => `Write a recap of ${subject}`,
    prompt: (subject) =>
      `Hey Vesk, help me write a recap of ${subject}. Pull the key points, decisions, and outcomes from my connected apps and draft a clear summary.`,
  },
  {
    triggers: 'prep|prepare|meeting|agenda',
    connectors: 'for|about|with',
    label: (subject) => `Draft a brief for ${subject}`,
    prompt: (subject) =>
      `Hey Vesk, help me draft a brief about ${subject}. Pull relevant context from my connected apps and organize it into a concise document.`,
  },
  {
    triggers: 'status|update|progress|tracking',
    connectors: 'on|of|for',
    label: (subject) => `Write a status update on ${subject}`,
    prompt: (subject) =>
      `Hey Vesk, help me write a status update on ${subject}. Summarize the latest progress, blockers, and next steps from my connected apps.`,
  },
];

/**
 * The lazy gap ends at the first connector after the trigger, and the rest is the subject: "What
 * is the status of work on Atlas?" yields "work on Atlas?", not "Atlas?".
 */
const patterns = templates.map(({ triggers, connectors, ...texts }) => ({
  ...texts,
  pattern: new RegExp(`(?:${triggers}).*?(?:${connectors}) (.+)`, 'is'),
}));

/** What can be written about what the user asks for. */
export function buildWritePrompts(
  grouped: GroupedPrompts,
  curated: GroupedPrompts,
): readonly ChipPrompt[] {
  // A copy, since derived prompts are pushed into it and the group belongs to the caller.
  const prompts = [...grouped.write];
  const labels = new Set(prompts.map(labelOf));
  // The order of preference: earlier kinds use up the free places first.
  const { prepare, catch_up, status, insights, analyze } = grouped;
  for (const { label } of [prepare, catch_up, status, insights, analyze].flat()) {
    if (prompts.length >= enoughPrompts) break;
    const derived = derivePrompt(label, labels);
    if (!derived) continue;
    prompts.push(derived);
    // Keeps two questions about the same subject from yielding the same prompt twice.
    labels.add(labelOf(derived));
  }
  return prompts.length < enoughPrompts ? addNew(prompts, curated.write) : prompts;
}

function derivePrompt(label: string, known: ReadonlySet<string>): ChipPrompt | undefined {
  for (const template of patterns) {
    const match = template.pattern.exec(label);
    if (!match) continue;
    const subject = match[1]?.trim().replace(/[?.!]+$/, '');
    // A subject of mere punctuation ends the search, while a label already known lets the next
    // template try.
    if (!subject) return undefined;
    const derived = { label: template.label(subject), prompt: template.prompt(subject) };
    if (!known.has(labelOf(derived))) return derived;
  }
  return undefined;
}

function addNew(prompts: readonly ChipPrompt[], others: readonly ChipPrompt[]): ChipPrompt[] {
  const known = new Set(prompts.map(labelOf));
  return [...prompts, ...others.filter((prompt) => !known.has(labelOf(prompt)))];
}

function labelOf({ label }: ChipPrompt): string {
  return label.toLowerCase();
}
