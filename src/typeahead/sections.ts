import type { Mode, ResultType, SectionId, TypeaheadConfig } from './model.ts';
import { rulesOf } from './row-rules.ts';

type Surface = Pick<TypeaheadConfig, 'isChatForwardSurface'>;

/** Headings by mode, while nothing is typed and while something is. */
export interface SectionRule {
  default?: { empty?: SectionId; typed?: SectionId };
  /** Only while nothing is typed: what is typed in these modes is answered by one flat list. */
  find?: SectionId;
  ask?: SectionId;
  write?: SectionId;
  /** True for rows that have no heading where chats come first. */
  isFlatOnChatSurface?: true;
}

/** Under which heading rows of a type stand; undefined for the flat list. */
export function getTypeaheadSection(
  type: ResultType,
  mode: Mode,
  query: string,
  config: Surface | undefined,
): SectionId | undefined {
  const rule = rulesOf({ type }).section;
  if (!rule || !config || mode === 'organize') return undefined;
  if (mode !== 'default') return query ? undefined : rule[mode];
  if (!query) return rule.default?.empty;
  return rule.isFlatOnChatSurface && config.isChatForwardSurface ? undefined : rule.default?.typed;
}
