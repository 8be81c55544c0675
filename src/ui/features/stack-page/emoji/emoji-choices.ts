import { gemoji } from 'gemoji';
import type { PlainMessageKey } from '#i18n/i18n.ts';

export interface EmojiChoice {
  /** An emoji, or the name of an icon ("tvm.…"), as stacks store it. */
  value: string;
  name: string;
  /** What it is found by: folded words, each with a blank before it. */
  words: string;
}

export interface EmojiGroup {
  labelKey: PlainMessageKey;
  choices: readonly EmojiChoice[];
}

/** By the names that stacks store. */
const icons = Object.entries({
  StacksFill: ['Stack Icon', 'vesk clear delete reset'],
  ChecklistLine: ['Checklist', 'todo task list'],
  DesktopScreenLine: ['Desktop Screen', 'computer laptop'],
  MapLine: ['Map', 'location travel destination'],
  TravelLine: ['Travel', 'journey vacation trip'],
  FootballLine: ['Football', 'soccer sports game'],
  BeakerLine: ['Beaker', 'science experiment laboratory'],
  Dog1Line: ['Dog 1', 'animal pet canine'],
  Dog2Line: ['Dog 2', 'animal pet canine'],
  CatLine: ['Cat', 'animal pet feline'],
  GiraffeLine: ['Giraffe', 'animal pet mammal'],
  UnicornLine: ['Unicorn', 'animal pet mammal'],
} as const).map(
  ([id, [name, words]]): EmojiChoice => ({
    value: `tvm.${id}`,
    name,
    words: wordsOf(name, words),
  }),
);

const categories: readonly (readonly [PlainMessageKey, ...string[]])[] = [
  ['emoji_group_people', 'Smileys & Emotion', 'People & Body'],
  ['emoji_group_nature', 'Animals & Nature'],
  ['emoji_group_food', 'Food & Drink'],
  ['emoji_group_activities', 'Activities'],
  ['emoji_group_places', 'Travel & Places'],
  ['emoji_group_objects', 'Objects'],
  ['emoji_group_symbols', 'Symbols'],
  ['emoji_group_flags', 'Flags'],
];

/** All that a stack can have for its sign, by subject. */
export const emojiGroups: readonly EmojiGroup[] = [
  { labelKey: 'emoji_group_icons', choices: icons },
  ...categories.map(([labelKey, ...names]) => ({
    labelKey,
    choices: gemoji
      .filter(({ category }) => names.includes(category))
      .map(({ emoji, description, names: shortNames, tags }) => ({
        value: emoji,
        name: description,
        words: wordsOf(emoji, description, ...shortNames, ...tags),
      })),
  })),
];

const byValue = new Map(
  emojiGroups.flatMap(({ choices }) => choices.map((choice) => [choice.value, choice] as const)),
);

/** Without those that nothing is known of. */
export function choicesFor(values: readonly string[]): EmojiChoice[] {
  return values.flatMap((value) => byValue.get(value) ?? []);
}

/**
 * What a text may mean, the best first: the English names and tags are always known, and the groups by what
 * the user's language calls them.
 */
export function findEmoji(text: string, labelOf: (group: EmojiGroup) => string): EmojiChoice[] {
  const query = fold(text);
  const typed = query.split(' ').filter(Boolean);
  if (typed.length === 0) return [];
  const named: EmojiChoice[] = [];
  const meant: EmojiChoice[] = [];
  const grouped: EmojiChoice[] = [];
  for (const group of emojiGroups) {
    const isGroupMeant = fold(labelOf(group)).includes(query);
    for (const choice of group.choices) {
      if (typed.every((word) => choice.words.includes(` ${word}`))) {
        (fold(choice.name).startsWith(query) ? named : meant).push(choice);
      } else if (isGroupMeant) grouped.push(choice);
    }
  }
  return [...named, ...meant, ...grouped];
}

function wordsOf(...texts: readonly string[]): string {
  return ` ${fold(texts.join(' '))}`;
}

/** Accents and hyphens are left out as often as they are typed. */
function fold(text: string): string {
  const plain = text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase();
  return plain.replace(/[\s_-]+/g, ' ').trim();
}
