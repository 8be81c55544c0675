/*
 * Picks one person and the message that fits their role. Candidates stand in a fixed order and are
 * searched twice: first for someone whose email an active person filter names, then for the first
 * who has a name.
 */
import type { SearchFilter } from '#api/search-filter.ts';
import type { MessageKey } from '#i18n/i18n.ts';
import { isNamed, type ShownPerson, type ShownResult } from '../shown-result.ts';

/** The message that says what somebody has to do with a result. */
export type PersonTextKey = Extract<
  MessageKey,
  'by' | 'result_assigned_to' | 'result_sent_by' | 'result_updated_by' | 'result_created_by'
>;

export interface ResultPeople
  extends Partial<Record<'sender' | 'creator' | 'lastModifier' | 'assignedTo', ShownPerson>> {
  filteredModifier?: ShownResult['filteredModifier'];
  activeFilters?: readonly SearchFilter[] | undefined;
}

/** The one person to name beside a result: if the search asks for somebody, that one. */
export function pickResultPerson({
  sender,
  creator,
  lastModifier,
  assignedTo,
  filteredModifier,
  activeFilters = [],
}: ResultPeople): { person: ShownPerson; i18nKey: PersonTextKey } | undefined {
  // The order is the priority in both searches. The author from `filteredModifier` stands in for
  // the last modifier when there is one.
  const candidates: [ShownPerson | undefined, PersonTextKey][] = [
    [assignedTo, 'result_assigned_to'],
    [sender, 'result_sent_by'],
    [filteredModifier?.author ?? lastModifier, 'result_updated_by'],
    [creator, 'result_created_by'],
  ];
  // Other filters add undefined, which matches nobody, as a candidate needs an email to be looked
  // up.
  const wanted = new Set(activeFilters.map(emailOfFilter));
  const chosen =
    candidates.find(([person]) => person?.email && wanted.has(person.email.toLowerCase())) ??
    candidates.find(([person]) => isNamed(person));
  // With nobody chosen both are undefined, and so is the result.
  const [person, i18nKey] = chosen ?? [];
  return person && i18nKey && { person, i18nKey };
}

function emailOfFilter(filter: SearchFilter): string | undefined {
  return filter.type === 'person' ? filter.parameters.email?.toLowerCase() : undefined;
}
