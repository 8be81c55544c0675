/*
 * Turns a typeahead row into the icon, title, details and side text that the list draws. One
 * switch on the row's type picks the texts, and small helpers build the common shapes: one for
 * text the user typed, one for a plain name with the typed words marked. Documents and files go to
 * a module of their own, and types without a case fall back to the general display result. Nothing
 * is kept between calls, so the same row, text, filters and language give the same content, apart
 * from times that are told relative to now.
 */
import type { ReactNode } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { type MessageKey, t } from '#i18n/i18n.ts';
import { TranslatedText } from '#i18n/translated-text.tsx';
import type { TypeaheadResult, UrlShortcutPayload } from '#typeahead/model.ts';
import { getFilterChipLabel, getFilterQueryText } from '#typeahead/search-filters/filter-texts.ts';
import { stripOperatorTokens } from '#typeahead/search-filters/operators.ts';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import {
  Clock,
  Document,
  Edit,
  Image,
  Settings,
  Sparkles,
  Stack,
} from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import {
  FilterIcon,
  formatTimeAgo,
  getDisplayResult,
  HighlightedText,
  SearchResultIcon,
  UrlShortcutIcon,
} from '#ui/features/results/entry.ts';
import { commandOf } from '../launch/commands.ts';
import { contentOfDocument } from './document-row-content.tsx';
import { findTypedWords } from './find-typed-words.ts';
import * as styles from './list.css.ts';

export interface RowContent {
  icon: ReactNode;
  title: ReactNode;
  /** Facts on a second line. */
  details?: readonly ReactNode[];
  /** At the end of the row. */
  side?: ReactNode;
}

/** People are known by their names; two of the same name have different addresses. */
function filterTexts(filter: SearchFilter): Pick<RowContent, 'title' | 'side'> {
  // The label may hold the address. Where it does, the name takes its place and the address moves
  // to the side; a label without it stays as it is. A filter that isn't a person, or lacks one of
  // the two, keeps its label alone.
  const label = getFilterChipLabel(filter);
  const { displayName, email } = filter.type === 'person' ? filter.parameters : {};
  if (!displayName || !email) return { title: label };
  return { title: label.replace(email, displayName), side: email };
}

/** What a row shows. Fails for kinds that are never drawn. */
export function contentOfRow(
  row: TypeaheadResult,
  text: string,
  filters: readonly SearchFilter[],
): RowContent {
  // Used for marking and for sums; rows that stand for the typed text show the query of their own
  // result instead.
  const query = text.trim();
  switch (row.type) {
    // The only typed row that passes the filters on, so the chips of a narrowed search appear here
    // and not on the rows for asking, writing or organizing.
    case 'suggested-query':
      return typedRow(Search, row.result.query, t('search_vesk_byline'), filters);
    case 'ask-user-query':
      return typedRow(Sparkles, row.result.query, t('omnibox_subtitle_ask_vesk'));
    case 'write-user-query':
      return typedRow(Edit, row.result.query, t('omnibox_subtitle_draft_vesk'));
    case 'organize-user-query': {
      // With no text to repeat, the row shows a fixed title and no side text.
      if (!row.result.query) return named(Stack, t('omnibox_title_organize_vesk_null_state'), '');
      return typedRow(Stack, row.result.query, t('omnibox_cta_create'));
    }
    case 'previous-query':
      return named(Clock, row.result.query, query);
    case 'recent-chat':
      return named(Clock, row.result.title, query);
    case 'answer-suggestion':
      return named(Sparkles, row.result.text, query);
    case 'url-shortcut': {
      const { activeHotword } = row.result.parameters;
      return {
        icon: <UrlShortcutIcon result={row.result} size={20} />,
        title: <ShortcutTitle shortcut={row.result} />,
        side: <span className="unlocalizableString">{activeHotword}</span>,
      };
    }
    case 'stack': {
      const { stack_data: data, last_modified_time_utc_sec: changed } = row.result;
      // Values that begin with `tvm.` or `emoji_cleared` are not characters to draw. They make
      // this false, as a missing emoji does, and the stack glyph is shown.
      const emoji = data?.emoji && !/^(tvm\.|emoji_cleared)/.test(data.emoji) && data.emoji;
      return {
        icon: emoji || glyph(Stack),
        title: highlighted(data?.name || t('stacks_typeahead_default_title'), query),
        details: [t('stack_content_type'), changed && formatTimeAgo(changed * 1000)],
      };
    }
    case 'stack-item': {
      const { name, creator, lastModifiedTime, stackIds } = row.result;
      const [first] = stackIds;
      // A single stack is told by its name. One without a name, or several, become a count: three
      // stacks give "3" and the translated word. With none the value is false, which React draws
      // as nothing.
      const stacks =
        stackIds.length === 1 && first?.name
          ? first.name
          : stackIds.length > 0 && `${stackIds.length} ${t('stack_item_typeahead_subtitle_badge')}`;
      return {
        icon: glyph(Document),
        title: highlighted(name, query),
        details: [
          stacks,
          creator?.displayName,
          lastModifiedTime && formatTimeAgo(lastModifiedTime * 1000),
        ],
      };
    }
    case 'draft-with-source':
      return {
        icon: <SearchResultIcon result={row.result} size="small" hidePopover />,
        title: highlighted(row.result.title, query),
        side: t('omnibox_section_draft'),
      };
    case 'draft-from-template':
    case 'draft-from-tone': {
      // Only one of the two kinds may carry this field, hence the check with `in`. Its title wins
      // over that of the result.
      const custom = 'customRenderOverride' in row.result && row.result.customRenderOverride;
      return { ...named(Edit, custom ? custom.title : row.result.title, query) };
    }
    case 'desktop-application':
      // Rows that stand for a command get the settings glyph; other applications keep their own
      // icon.
      return {
        icon: commandOf(row) ? (
          glyph(Settings)
        ) : (
          <SearchResultIcon result={row.result} size="small" isBadgeHidden hidePopover />
        ),
        title: highlighted(row.result.title, query),
      };
    case 'search-filter':
      return {
        icon: <FilterIcon filter={row.result} size={20} />,
        ...filterTexts(row.result),
      };
    case 'math-calculation': {
      const { icon, subtitle } = getDisplayResult(query, row);
      // The sum as typed, then the answer: "2+2" with the answer 4 reads "2+2 = 4".
      const title = (
        <>
          {query} <span className={styles.typedText}>= {row.result.answer}</span>
        </>
      );
      return { icon, title, details: [subtitle] };
    }
    case 'image-similarity-search':
      return { icon: glyph(Image), title: t('find_similar_images') };
    case 'skeleton':
      return waitingRow(row.uuid);
    case 'loading-completion':
    case 'ui-element':
      // Rows of these two types must be left out or drawn elsewhere before this is called; one
      // that slips through breaks the rendering of the list.
      throw new Error(`Unsupported result type: ${row.type}`);
    case 'search-result':
    case 'recommendation':
    case 'native-recommendation':
    case 'desktop-file':
      return contentOfDocument(row, query);
    default: {
      // The title may already be an element. Only a string can be searched for the typed words, so
      // an element passes through unmarked.
      const { icon, title, subtitle } = getDisplayResult(query, row);
      return {
        icon,
        title: typeof title === 'string' ? highlighted(title, query) : title,
        details: [subtitle],
      };
    }
  }
}

/**
 * For rows that repeat what was typed. The whole text has the typed style, so no words are marked
 * within it.
 */
function typedRow(
  icon: Glyph,
  text: string,
  side: string,
  filters: readonly SearchFilter[] = [],
): RowContent {
  // If the text consists of operators alone, nothing is left after stripping and the raw text is
  // shown, so that the title isn't blank. The chip keys join type and id, since filters of
  // different types could share an id.
  const title = (
    <>
      <span className={styles.typedText}>{stripOperatorTokens(text) || text}</span>
      {filters.map((filter) => (
        <QueryFilterChip key={`${filter.type} ${filter.id}`} filter={filter} />
      ))}
    </>
  );
  return { icon: glyph(icon), title, side };
}

/** Something that the search is narrowed to. */
function QueryFilterChip({ filter }: { filter: SearchFilter }) {
  return (
    <span className={styles.chip}>
      <FilterIcon filter={filter} size={14} />
      {getFilterQueryText(filter)}
    </span>
  );
}

function named(icon: Glyph, title: string, query: string): RowContent {
  return { icon: glyph(icon), title: highlighted(title, query) };
}

/**
 * Expects a trimmed query, as `contentOfRow` passes it.
 */
function highlighted(text: string, query: string): ReactNode {
  return <HighlightedText text={text} find={findTypedWords(query)} />;
}

function glyph(src: Glyph): ReactNode {
  return <UIIcon src={src} width={18} height={18} />;
}

function ShortcutTitle({ shortcut }: { shortcut: UrlShortcutPayload }) {
  const { template, query } = shortcut.parameters.title;
  // A query equal to the translation of `param` counts as not filled in yet and is drawn as an
  // ellipsis. The comparison depends on the language, so it has to use the same `t` at the time of
  // drawing.
  const isOpen = query === t('param');
  return (
    <TranslatedText
      i18nKey={template as MessageKey}
      values={{ q: isOpen ? '…' : query }}
      components={{ query: <span className={styles.typedText} /> }}
    />
  );
}

/** Different lengths look like texts. They follow from the id, so that none changes. */
function waitingRow(uuid: string): RowContent {
  // The first two hex digits choose one of five widths from 200 to 296. An id that begins with
  // "07" gives 7 % 5 = 2, so 200 + 48 = 248, and the second line is half of that, 124. Without
  // leading hex digits the width would be NaN.
  const width = 200 + (Number.parseInt(uuid.slice(0, 2), 16) % 5) * 24;
  return {
    icon: <Skeleton.Box width={24} height={24} withBorderRadius="small" />,
    title: (
      <span className={styles.waitingTitle}>
        <Skeleton.Box width={width} height={10} />
      </span>
    ),
    details: [
      <span key="details" className={styles.waitingDetails}>
        <Skeleton.Box width={width / 2} height={8} />
      </span>,
    ],
  };
}
