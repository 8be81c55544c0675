/*
 * Defines how rows for a calculation, a search filter and a URL shortcut look, what their call to
 * action says and what launching them does. Launching a calculation copies its answer, a filter
 * rewrites the typed text through setText, and a shortcut goes to launchShortcut. The records keep
 * no state: everything comes from the result and the context they are given.
 */
import type { SearchFilter } from '#api/search-filter.ts';
import { type MessageKey, t } from '#i18n/i18n.ts';
import { unlocalizableString } from '#i18n/text-classes.ts';
import { TranslatedText } from '#i18n/translated-text.tsx';
import type { UrlShortcutPayload } from '#typeahead/model.ts';
import { getFilterChipLabel } from '#typeahead/search-filters/filter-texts.ts';
import { Calculator } from '#ui/design/icons/glyphs.ts';
import { FilterIcon, UrlShortcutIcon } from '#ui/features/results/entry.ts';
import { copyText } from '#ui/page/copy-text.ts';
import { completeFilter } from '../launch/complete-filter.ts';
import { launchShortcut } from '../launch/launch-shortcut.ts';
import * as styles from '../list/list.css.ts';
import { glyph } from './display-parts.tsx';
import { centeredPreview } from './preview-parts.tsx';
import type { DisplayResult, RowKind } from './row-kind.ts';

/** What is typed may have one already. */
const endingEqualsSign = /\s*=\s*$/;

export const calculation: RowKind<'math-calculation'> = {
  // The typed sign is dropped before one is added, so both "2+3" and "2+3 =" are shown as "2+3 =
  // 5".
  display: ({ result }, { query }) => ({
    icon: glyph(Calculator),
    title: (
      <>
        {query.replace(endingEqualsSign, '')}{' '}
        <span className={styles.typedText}>= {result.answer}</span>
      </>
    ),
    details: [t('math_calculation_byline')],
  }),
  preview: ({ result }) => centeredPreview(result.answer, t('math_calculation_byline')),
  // Completes what was typed without doubling the sign: "2+3=" gets "5", "2+3" gets "= 5". The
  // pattern has no g flag, so test carries no position from one call to the next.
  callToAction: ({ result }) =>
    endingEqualsSign.test(result.query) ? result.answer : `= ${result.answer}`,
  async launch({ result }) {
    await copyText(result.answer, t('copied_math_to_clipboard'));
  },
  ending: 'list',
};

/** A filter that is offered while an operator such as "in:" is typed. */
export const searchFilter: RowKind<'search-filter'> = {
  display: ({ result }) => getFilterRowContent(result),
  callToAction: ({ result }) => filterName(result),
  // Opens nothing: the completed operator goes back into the field as text.
  launch: ({ result }, { text, setText }) => setText(completeFilter(text, result)),
  ending: 'list',
};

/** People are known by their names; two of the same name have different addresses. */
export function getFilterRowContent(filter: SearchFilter): DisplayResult {
  const icon = <FilterIcon filter={filter} size={20} />;
  const label = getFilterChipLabel(filter);
  // Other filter types destructure an empty object, so they take the plain label below, as does a
  // person who lacks a name or an address.
  const { displayName, email } = filter.type === 'person' ? filter.parameters : {};
  if (!displayName || !email) return { icon, title: label };
  // The address moves from the label to the side of the row, and the name takes its place.
  return { icon, title: label.replace(email, displayName), side: email };
}

function filterName({ type, parameters }: SearchFilter): string {
  // A filter type not listed here, or one whose parameter is missing, gives an empty string, so
  // the result is never undefined.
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

export const urlShortcut: RowKind<'url-shortcut'> = {
  display: ({ result }) => ({
    icon: <UrlShortcutIcon result={result} size={20} />,
    title: <ShortcutTitle shortcut={result} />,
    side: <span className={unlocalizableString}>{result.parameters.activeHotword}</span>,
  }),
  callToAction: () => t('search_inline_cta_shortcut'),
  launch: launchShortcut,
  ending: 'opened',
};

function ShortcutTitle({ shortcut }: { shortcut: UrlShortcutPayload }) {
  const { template, query } = shortcut.parameters.title;
  // The query equals the translated placeholder while the shortcut has no words of its own yet;
  // the title then shows "…" in that spot.
  const isOpen = query === t('param');
  return (
    <TranslatedText
      i18nKey={template as MessageKey}
      values={{ q: isOpen ? '…' : query }}
      components={{ query: <span className={styles.typedText} /> }}
    />
  );
}
