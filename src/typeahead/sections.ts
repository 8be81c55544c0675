import type { Mode, ResultType, SectionId, TypeaheadConfig } from './model.ts';

type Surface = Pick<TypeaheadConfig, 'isChatForwardSurface'>;

/** By mode, while nothing is typed and while something is. */
interface SectionRule {
  default?: { empty?: SectionId; typed?: SectionId };
  /** Only while nothing is typed: what is typed in these modes is answered by one flat list. */
  find?: SectionId;
  ask?: SectionId;
  write?: SectionId;
  /** Where chats come first, only they have a heading. */
  isFlatOnChatSurface?: true;
}

const items: SectionRule = {
  default: { empty: 'find', typed: 'find' },
  find: 'recommended',
  isFlatOnChatSurface: true,
};

const rules: Partial<Record<ResultType, SectionRule>> = {
  'search-result': items,
  stack: items,
  'stack-item': items,
  recommendation: items,
  'native-recommendation': items,
  'desktop-file': items,
  'desktop-application': items,
  skeleton: items,
  'previous-query': { ...items, find: 'recent' },
  'suggested-query': { default: { typed: 'find' }, isFlatOnChatSurface: true },
  'answer-suggestion': { default: { empty: 'ask', typed: 'ask' }, ask: 'suggested' },
  'recent-chat': { default: { empty: 'ask', typed: 'ask' }, ask: 'recent' },
  'draft-with-source': { write: 'draft-from-source' },
  'draft-from-template': { write: 'draft-from-template' },
  'draft-from-tone': { write: 'draft-from-tone' },
};

/** Under which heading rows of a type stand; undefined for the flat list. */
export function getTypeaheadSection(
  type: ResultType,
  mode: Mode,
  query: string,
  config: Surface | undefined,
): SectionId | undefined {
  const rule = rules[type];
  if (!rule || !config || mode === 'organize') return undefined;
  if (mode !== 'default') return query ? undefined : rule[mode];
  if (!query) return rule.default?.empty;
  return rule.isFlatOnChatSurface && config.isChatForwardSurface ? undefined : rule.default?.typed;
}
