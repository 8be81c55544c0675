/*
 * Turns one row of the typeahead into the icon, title and subtitle to draw. `getDisplayResult`
 * chooses by the type of the row: typed queries go through `typed`, documents through
 * `describeDocument`, and calendar events take that same path once `eventToResult` has given them
 * the shape of a search result. Texts are translated during the call, so a result that is kept
 * also keeps the language it was made in.
 */
import type { ReactNode } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { getFilterChipLabel } from '#typeahead/search-filters/filter-texts.ts';
import { stripOperatorTokens } from '#typeahead/search-filters/operators.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import {
  AddApps,
  Calculator,
  Clock,
  Edit,
  SearchSuggestion,
  Sparkles,
} from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { FilterIcon } from '../icons/filter-icon.tsx';
import { SearchResultIcon } from '../icons/search-result-icon.tsx';
import { withoutMarks } from '../matches/marked-text.ts';
import { TitleHighlight } from '../matches/title-highlight.tsx';
import {
  isBrowserHistoryResult,
  isMessageResult,
  isSlackMessageResult,
  type ShownResult,
} from '../shown-result.ts';
import { formatCalendarSubtitle } from '../texts/event-times.ts';
import { formatResultUpdated } from '../texts/update-times.ts';
import { eventToResult } from './event-to-result.ts';

/** What a row of the typeahead shows. */
export interface DisplayResult {
  icon?: ReactNode;
  title?: ReactNode;
  subtitle?: ReactNode;
  /** Between the two, such as the channel of a message. */
  tertiaryMetadata?: string | undefined;
  /** The title is written as the chat app writes: "*bold*". */
  isSlackFormatted?: boolean;
}

/** In the language of the moment. Rows of other kinds are drawn by components of their own. */
export function getDisplayResult(query: string, row: TypeaheadResult): DisplayResult {
  switch (row.type) {
    case 'ask-user-query':
      return typed(row.result.query, Sparkles, t('omnibox_subtitle_ask_vesk'));
    case 'write-user-query':
      return typed(row.result.query, Edit, t('omnibox_subtitle_draft_vesk'));
    case 'suggested-query':
      return typed(row.result.query, SearchSuggestion, t('search_vesk_byline'));
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
    case 'desktop-file':
      return describeDocument(row.result);
    case 'calendar-event': {
      const event = eventToResult(row.result);
      // The subtitle has to come after the spread: `describeDocument` sets one about the last
      // update, and this replaces it with when the event takes place.
      return { ...describeDocument(event), subtitle: formatCalendarSubtitle(event) };
    }
    case 'answer-suggestion':
      return { icon: glyph(Sparkles), title: row.result.text, subtitle: '' };
    case 'recent-chat':
      return { icon: glyph(Clock), title: row.result.title };
    case 'search-filter':
      // The query goes along because the title of a filter row is what was typed, while the filter
      // itself only supplies the subtitle and the icon.
      return getFilterRowContent(query, row.result);
    case 'math-calculation': {
      const answer = `= ${row.result.answer}`;
      // Runs of white space become single spaces, so "2  +  3 " with the answer 5 reads "2 + 3 =
      // 5". The highlighted word is the same `answer` string, equals sign included, so the title
      // must contain it unchanged.
      const title = `${query.replace(/\s+/g, ' ').trim()} ${answer}`;
      return {
        icon: glyph(Calculator),
        title: <TitleHighlight title={title} highlightWords={[answer]} fontSize="large" />,
        subtitle: t('math_calculation_byline'),
      };
    }
    case 'skeleton':
      return {
        icon: <Skeleton.Avatar size="small" />,
        title: <Skeleton.Text size="medium" width={330} withBorderRadius="xsmall" />,
      };
    case 'add-apps':
      return { icon: glyph(AddApps), title: row.result.title, subtitle: row.result.subtitle };
    case 'image-similarity-search':
      return { title: row.result.fileName };
    case 'ui-element':
      return {};
    default:
      // Only the type is logged, not the query or the content of the row. The empty object lets
      // the caller go on without a special case.
      log.warnRemoteNoPii(`getDisplayResult: Unsupported result type: ${row.type}`);
      return {};
  }
}

/**
 * A `const` can't be read before this line has run. The use above works because `getDisplayResult`
 * is called only after the module has loaded.
 */
const log = tagged('results');

function typed(query: string, icon: Glyph, subtitle: string): DisplayResult {
  return { icon: glyph(icon), title: stripOperatorTokens(query), subtitle };
}

function glyph(src: Glyph): ReactNode {
  return <UIIcon src={src} size="medium" />;
}

function describeDocument(result: ShownResult): DisplayResult {
  // For a message the title is its first highlighted passage, else its description; if both are
  // empty, and for anything that isn't a message, the title of the result is used. A passage loses
  // its double asterisks, so "the **big** ones" becomes "the big ones".
  const isMessage = isMessageResult(result);
  // Its title is only the name of who wrote it.
  const passage = isMessage && (result.highlights?.body?.text?.[0] || result.description);
  return {
    icon: (
      <SearchResultIcon
        result={result}
        size="small"
        hasBackground={false}
        overrideAlwaysBadge
        isTypeaheadDisplay
        hidePopover
      />
    ),
    // The row marks what was typed by itself.
    title: passage ? withoutMarks(passage).replaceAll('**', '') : result.title,
    subtitle: isBrowserHistoryResult(result)
      ? t('browser_history_filter_title')
      : formatResultUpdated(result),
    tertiaryMetadata: isMessage ? result.channel?.name : undefined,
    isSlackFormatted: isSlackMessageResult(result),
  };
}

/** A filter that is offered while an operator such as "in:" is typed. */
export function getFilterRowContent(query: string, filter: SearchFilter): DisplayResult {
  const subtitle = getFilterChipLabel(filter);
  // A filter without a label gets empty texts and no icon, rather than a title with nothing to
  // explain it.
  if (!subtitle) return { title: '', subtitle: '' };
  return { title: stripOperatorTokens(query), subtitle, icon: <FilterIcon filter={filter} /> };
}
