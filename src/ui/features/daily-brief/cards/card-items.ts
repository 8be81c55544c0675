/*
 * Turns the loosely shaped entries of a card's list into items with one fixed set of keys. Entries
 * that aren't records go first, then the rest are cut down to the non-empty strings among the
 * known fields, and alternative names are folded into one. Duplicates are looked for last, since
 * only then are titles plain text and links in one place.
 */
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getConnectorInfoDisplayName, getConnectorType } from '#ui/features/connectors/entry.ts';
import type { DailyBriefItem } from './brief-card.ts';

const fields = [
  ...(['id', 'title', 'label', 'summary', 'iconKey', 'app', 'source', 'reason'] as const),
  ...(['subtitle', 'url', 'joinUrl', 'signal', 'status', 'timeAgo', 'time'] as const),
];

type RawItem = { [Field in (typeof fields)[number]]?: string };

/** Things to look at, whatever the model has called them. Those without a name are left out. */
export function normalizeDailyBriefItems(items: readonly unknown[]): DailyBriefItem[] {
  return items
    .filter(isRecord)
    .map(readFields)
    .filter(({ title, label }) => title || label)
    .map(normalizeItem)
    .filter(({ title }) => title)
    .filter(isFirstOfItsKind);
}

/** Models repeat themselves. */
function isFirstOfItsKind(item: DailyBriefItem, place: number, all: readonly DailyBriefItem[]) {
  // Two entries with one title but different links both stay, and so do two titles with one link.
  // Ids play no part.
  const first = all.findIndex(({ title, url }) => title === item.title && url === item.url);
  return first === place;
}

function readFields(item: Record<string, unknown>): RawItem {
  return Object.fromEntries(
    fields.flatMap((field) => {
      const value = item[field];
      // An empty string counts as absent, so that the ?? chains in normalizeItem go on to the next
      // name.
      return typeof value === 'string' && value ? [[field, value]] : [];
    }),
  );
}

function normalizeItem(item: RawItem): DailyBriefItem {
  const { id, title, label, summary, source, reason, subtitle } = item;
  const iconKey = item.iconKey ?? item.app ?? (source && getConnectorType(source));
  // Label and summary together make the title, and the written title becomes the source: Plan,
  // late and Atlas give "Plan: late" from Atlas.
  const isLabelled = Boolean(label && summary);
  const sourceLabel =
    isLabelled && title
      ? markdownToPlainText(title)
      : getConnectorInfoDisplayName({ connectorName: iconKey }) || source;
  const explanation = markdownToPlainText(reason ?? '') || markdownToPlainText(subtitle ?? '');
  const url = item.url ?? item.joinUrl;
  const badge = item.signal ?? item.status;
  const timestamp = item.timeAgo ?? item.time;
  return {
    title: markdownToPlainText(isLabelled ? `${label}: ${summary}` : (title ?? label ?? '')),
    ...(id && { id }),
    ...(explanation && { subtitle: explanation }),
    ...(iconKey && { iconKey }),
    ...(url && { url }),
    ...(badge && { badge }),
    ...(timestamp && { timestamp }),
    ...(sourceLabel && { sourceLabel }),
  };
}
