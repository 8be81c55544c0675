import { getUiLocale, t } from '#i18n/i18n.ts';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { isDesktopLocalFolder, type ShownResult } from '../shown-result.ts';
import { formatTimeOfDay } from './clock-times.ts';
import { daysFromToday } from './event-times.ts';

/** When a result was changed, by the person that the search asks for if it asks for one. */
export function getUpdateTime({
  filteredModifier,
  providerUpdateAtMs,
}: ShownResult): number | undefined {
  return filteredModifier?.modifiedAtMs || providerUpdateAtMs || undefined;
}

/** Such as "Updated 5 minutes ago". Folders of this machine change with every file in them. */
export function formatResultUpdated(result: ShownResult): string | undefined {
  const time = getUpdateTime(result);
  if (!time || isDesktopLocalFolder(result)) return undefined;
  return t('updated_ago', { timeAgo: formatTimeAgo(time, { afterVerb: true }) });
}

/** Such as "Updated 5 minutes ago", bare "5 minutes ago". Empty without a time. */
export function formatUpdatedAgo(time: number | null | undefined, isBare = false): string {
  if (!time) return '';
  const timeAgo = formatTimeAgo(time, { abbreviateDate: true, afterVerb: !isBare });
  return isBare ? timeAgo : t('updated_ago', { timeAgo });
}

/** Such as "Today at 9:12am" and "Dec 18, 2026 at 5:55pm". */
export function formatDateAtTime(value: number): string {
  const time = formatTimeOfDay(value);
  if (daysFromToday(value) === 0) return t('today_at_time', { time });
  const date = new Date(value).toLocaleDateString(getUiLocale(), { dateStyle: 'medium' });
  return t('date_at_time', { date, time });
}
