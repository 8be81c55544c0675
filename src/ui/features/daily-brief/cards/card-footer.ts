/*
 * Turns the loose fields of a raw card into its footer, treating any value that isn't a string as
 * absent.
 */
import { markdownToPlainText } from '#chat-model/markdown-to-plain-text.ts';
import { t } from '#i18n/i18n.ts';
import type { DailyBriefFooter } from './brief-card.ts';

/** Who has changed last what the card is about, and when. */
export function buildDailyBriefFooter(raw: Record<string, unknown>): DailyBriefFooter | undefined {
  const text = (field: string) => {
    const value = raw[field];
    return typeof value === 'string' ? value : undefined;
  };
  const name = text('updatedBy');
  if (raw.type === 'app-activity' && name !== undefined) {
    const timeAgo = text('updatedTimeAgo') ?? '';
    const attribution = t('daily_summary_footer_updated_ago_by', { timeAgo, name });
    return { attribution, avatarName: name, variant: 'inline' };
  }
  // A name goes before the raw attribution, which may hold markdown and is flattened to plain
  // text.
  const attribution =
    name === undefined
      ? markdownToPlainText(text('attribution') ?? '')
      : t('daily_summary_footer_updated_by', { name });
  const teammate = text('teammateName');
  // The teammate stands in only when there is no attribution, and then no time is shown.
  if (!attribution && teammate) return { attribution: teammate, avatarName: teammate };
  const time = text('updatedTimeAgo') ?? text('timestamp') ?? text('updatedAt');
  const parts = [attribution, time].filter(Boolean);
  // `Design team` with a timestamp of `2h` gives `Design team · 2h`. With neither there is no
  // footer.
  return parts.length > 0 ? { attribution: parts.join(' · ') } : undefined;
}
