import { t } from '#i18n/i18n.ts';
import type { ResultPayloads, ResultType } from './model.ts';
import { getFilterDisplayValue } from './search-filters/filter-texts.ts';
import type { SectionRule } from './sections.ts';

/** What search and ranking know of a kind of rows. What users see of it stands with the omnibox. */
export interface RowRules<Type extends ResultType> {
  /** What a row is called, and what the field completes to. Absent for rows without a name of their own. */
  name?: (result: ResultPayloads[Type]) => string;
  /** Under which headings they stand. Absent for the flat list. */
  section?: SectionRule;
  /** The same whatever is typed. Without one it follows from the name and from earlier visits. */
  fixedScore?: number;
  /** The score that the cloud gave counts as well. */
  hasServerScore?: true;
}

const top = Number.POSITIVE_INFINITY;

const titled = { name: ({ title }: { title: string }) => title };
const asked = { fixedScore: 1 };

const items: SectionRule = {
  default: { empty: 'find', typed: 'find' },
  find: 'recommended',
  isFlatOnChatSurface: true,
};
const chats: SectionRule['default'] = { empty: 'ask', typed: 'ask' };

const rowRules: { readonly [Type in ResultType]: RowRules<Type> } = {
  'search-result': { ...titled, section: items, hasServerScore: true },
  recommendation: { ...titled, section: items, hasServerScore: true },
  'native-recommendation': { ...titled, section: items, hasServerScore: true },
  'desktop-file': { ...titled, section: items },
  'desktop-application': { ...titled, section: items },
  stack: {
    name: ({ stack_data: data }) => data?.name || t('stacks_typeahead_default_title'),
    section: items,
  },
  'stack-item': { name: ({ name }) => name, section: items },
  'calendar-event': { fixedScore: top },
  'previous-query': {
    name: ({ query }) => query,
    section: { ...items, find: 'recent' },
    fixedScore: top,
  },
  'suggested-query': {
    ...asked,
    section: { default: { typed: 'find' }, isFlatOnChatSurface: true },
  },
  'ask-user-query': asked,
  'write-user-query': asked,
  'organize-user-query': asked,
  'answer-suggestion': {
    name: ({ text }) => text,
    section: { default: chats, ask: 'suggested' },
    hasServerScore: true,
  },
  'recent-chat': { ...titled, section: { default: chats, ask: 'recent' }, fixedScore: top },
  'draft-with-source': { ...titled, section: { write: 'draft-from-source' }, hasServerScore: true },
  'draft-from-template': { ...titled, section: { write: 'draft-from-template' } },
  'draft-from-tone': { ...titled, section: { write: 'draft-from-tone' } },
  'url-shortcut': { name: ({ parameters }) => parameters.activeHotword, fixedScore: top },
  'search-filter': { name: getFilterDisplayValue, fixedScore: top },
  'math-calculation': { fixedScore: top },
  'add-apps': titled,
  'image-similarity-search': {},
  skeleton: { section: items },
  'loading-completion': {},
  'ui-element': { fixedScore: top },
};

export function rulesOf<Type extends ResultType>({ type }: { type: Type }): RowRules<Type> {
  return rowRules[type];
}

/** Empty for rows without a name of their own. */
export function nameOfRow<Type extends ResultType>(row: {
  type: Type;
  result: ResultPayloads[Type];
}): string {
  return rulesOf(row).name?.(row.result) ?? '';
}
