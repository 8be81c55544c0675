import { useAtomValue } from 'jotai';
import type { ReactNode } from 'react';
import { toPlainPreview } from '#chat-model/plain-preview.ts';
import { t } from '#i18n/i18n.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { isQueryRow } from '#typeahead/ranking/row-identity.ts';
import { shortestCloudQuery } from '#typeahead/typeahead-config.ts';
import { PreviewPanel, type PreviewPanelProps } from '#ui/design/preview-panel/preview-panel.tsx';
import {
  formatTimeAgo,
  fullResultsPreview,
  previewOfRow,
  queryPreview,
  SearchResultIcon,
} from '#ui/features/results/entry.ts';
import { commandOf } from '../launch/commands.ts';
import { chatPreviewsAtom } from '../search/recent-chats.ts';
import type { Omnibox } from '../use-omnibox.ts';
import { NoResults } from './no-results.tsx';
import * as styles from './side-preview.css.ts';

/** Beside the list: whether the chosen row is the right one. Not there for lists that say it all. */
export function SidePreview({ omnibox: { selected, results, typeahead } }: { omnibox: Omnibox }) {
  const chats = useAtomValue(chatPreviewsAtom);
  if (results.length > 0 && results.every(({ type }) => plainTypes.has(type))) return null;
  if (selected?.type === 'suggested-query' && hasFoundNothing(typeahead)) {
    return (
      <aside className={styles.panel}>
        <NoResults query={typeahead.text} />
      </aside>
    );
  }
  const preview = selected && describe(selected.scoredResult, typeahead.text, chats);
  return (
    <aside className={styles.panel}>
      {preview && (
        <PreviewPanel
          {...preview}
          title={preview.title && <strong className={styles.title}>{preview.title}</strong>}
        />
      )}
    </aside>
  );
}

/** Everybody was asked, and there is only what was typed. */
function hasFoundNothing({ text, rows, isAnswered, isCloudMissing }: Omnibox['typeahead']) {
  const wasCloudAsked = text.trim().length >= shortestCloudQuery;
  return isAnswered && wasCloudAsked && !isCloudMissing && rows.every(isQueryRow);
}

const plainTypes: ReadonlySet<TypeaheadResult['type']> = new Set<TypeaheadResult['type']>([
  'url-shortcut',
  'search-filter',
]);

function describe(
  row: TypeaheadResult,
  text: string,
  chats: ReadonlyMap<string, string>,
): PreviewPanelProps | undefined {
  switch (row.type) {
    case 'math-calculation':
      return centered(row.result.answer, t('math_calculation_byline'));
    case 'suggested-query':
    case 'previous-query':
      return fullResultsPreview(t('search_preview_tagline_serp_in_launcher'));
    case 'answer-suggestion':
      return queryPreview(row.result.text, t('omnibox_subtitle_ask_vesk'));
    case 'recent-chat': {
      const answer = toPlainPreview(chats.get(row.result.serverConversationId ?? row.uuid) ?? '');
      // The cloud cuts it anywhere.
      const isCut = /[^\p{P}]$/u.test(answer);
      return { title: row.result.title, subtitle: isCut ? `${answer}…` : answer };
    }
    case 'desktop-application':
      if (commandOf(row)) return undefined;
      return centered(
        <SearchResultIcon result={row.result} size="3xlarge" isBadgeHidden hidePopover />,
        row.result.title,
      );
    case 'stack': {
      const { stack_data: data, last_modified_time_utc_sec: changed } = row.result;
      return {
        title: data?.name || t('stacks_typeahead_default_title'),
        subtitle: data?.description,
        attributes: changed
          ? [{ label: t('last_updated_label'), value: formatTimeAgo(changed * 1000) }]
          : [],
      };
    }
    case 'stack-item':
      return { title: row.result.name, subtitle: row.result.description?.content };
    default:
      // The words are those of a tooltip: the label beside them says that it is about an update.
      return { ...previewOfRow(row, text, true), isTooltip: false };
  }
}

function centered(content: ReactNode, previewSubtitle: string): PreviewPanelProps {
  return {
    align: 'center',
    contentPreview: <span className={styles.large}>{content}</span>,
    previewSubtitle,
  };
}
