import { gemoji } from 'gemoji';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { stackIconGlyphs } from '#ui/features/stacks/entry.ts';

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

const iconWords: Readonly<Record<string, string>> = {
  StacksFill: 'stack icon clear delete reset',
  ChecklistLine: 'checklist todo task list',
  DesktopScreenLine: 'desktop screen computer laptop',
  MapLine: 'map location travel destination',
  TravelLine: 'travel journey vacation trip',
  FootballLine: 'football soccer sports game',
  BeakerLine: 'beaker science experiment laboratory',
  Dog1Line: 'dog animal pet canine',
  Dog2Line: 'dog animal pet canine',
  CatLine: 'cat animal pet feline',
  GiraffeLine: 'giraffe animal pet mammal',
  UnicornLine: 'unicorn animal pet mammal',
};

const icons = [...stackIconGlyphs.keys()].map((value): EmojiChoice => {
  const id = value.replace(/^tvm\./, '');
  const name = id.replace(/(?:Fill|Line)$/, '').replace(/(?<=[a-z])(?=[A-Z\d])/g, ' ');
  return { value, name, words: wordsOf(name, iconWords[id] ?? '') };
});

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
