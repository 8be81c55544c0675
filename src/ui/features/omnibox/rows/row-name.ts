/*
 * Picks the field of a row that serves as its name, since each group of row types keeps it
 * elsewhere. Types without a case, such as math-calculation and ask-user-query, yield an empty
 * string.
 */
import { t } from '#i18n/i18n.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { getFilterDisplayValue } from '#typeahead/search-filters/filter-texts.ts';

/** What a row is called, and what the field completes to; empty for rows without a name of their own. */
export function getAutocompleteText(row: TypeaheadResult): string {
  switch (row.type) {
    case 'desktop-file':
    case 'desktop-application':
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
    case 'recent-chat':
    case 'draft-with-source':
    case 'draft-from-template':
    case 'draft-from-tone':
      return row.result.title;
    case 'stack':
      // With || an empty name gets the default title too, not just a missing one.
      return row.result.stack_data?.name || t('stacks_typeahead_default_title');
    case 'stack-item':
      return row.result.name;
    case 'previous-query':
      return row.result.query;
    case 'url-shortcut':
      return row.result.parameters.activeHotword;
    case 'search-filter':
      return getFilterDisplayValue(row.result);
    case 'answer-suggestion':
      return row.result.text;
    default:
      return '';
  }
}
