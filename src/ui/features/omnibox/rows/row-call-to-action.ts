/*
 * Maps a row to its short hint by the row's type. Most hints are translated texts, while
 * calculations and search filters show a value taken from the row itself. The wording flag makes a
 * difference for two types only, suggested-query and ask-user-query.
 */
import type { SearchFilter } from '#api/search-filter.ts';
import { t } from '#i18n/i18n.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { getResultTypeLabel } from '#ui/features/results/entry.ts';

/** What Enter does with a row, for the field; empty where the row says it all. */
export function getInlineCtaText(row: TypeaheadResult, hasPressEnterWording = false): string {
  switch (row.type) {
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
      return t('search_inline_cta_search_result', { appName: getResultTypeLabel(row.result) });
    case 'desktop-file':
      return t('search_inline_cta_local_file');
    case 'stack':
      return t('search_inline_cta_stack');
    case 'stack-item':
      return t('search_inline_cta_stack_item');
    case 'desktop-application':
      return t('search_inline_cta_desktop_app');
    case 'suggested-query':
      return t(hasPressEnterWording ? 'search_vesk_byline_press_enter' : 'search_vesk_byline');
    case 'previous-query':
      return t('search_vesk_byline');
    case 'url-shortcut':
      return t('search_inline_cta_shortcut');
    case 'math-calculation':
      // The answer itself is the hint: an answer of 42 reads "= 42".
      return `= ${row.result.answer}`;
    case 'ask-user-query':
      return t(hasPressEnterWording ? 'ask_vesk_byline_press_enter' : 'omnibox_subtitle_ask_vesk');
    case 'answer-suggestion':
    case 'recent-chat':
      return t('omnibox_subtitle_ask_vesk');
    case 'write-user-query':
      return t('omnibox_subtitle_draft_vesk');
    case 'organize-user-query':
      return t('omnibox_cta_create');
    case 'draft-with-source':
    case 'draft-from-template':
    case 'draft-from-tone':
      return t('omnibox_section_draft');
    case 'search-filter':
      return filterName(row.result);
    // Types not listed above end here without a compile error, so a new row type shows no hint
    // until it gets a case.
    default:
      return '';
  }
}

/**
 * Each filter type keeps its readable name under another parameter; if that is missing, the result
 * is an empty string and not undefined.
 */
function filterName({ type, parameters }: SearchFilter): string {
  switch (type) {
    case 'connector':
    case 'person':
      return parameters.displayName ?? '';
    case 'contentType':
      return parameters.label ?? '';
    case 'lastUpdated':
      return parameters.title ?? '';
    default:
      return '';
  }
}
