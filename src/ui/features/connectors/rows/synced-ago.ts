import { t } from '#i18n/i18n.ts';

const minuteMs = 60_000;
const hourMs = 60 * minuteMs;
const dayMs = 24 * hourMs;

/** How long ago an app was last read. */
export function formatSyncedAgo(time: string | undefined, now = Date.now()): string {
  const age = now - Date.parse(time ?? '');
  // The clocks of this machine and the cloud may differ a little.
  if (Number.isNaN(age) || age < -hourMs) return t('connector_status_synced');
  if (age < minuteMs) return t('connector_status_synced_just_now');
  if (age < hourMs) {
    return t('connector_status_synced_minutes_ago', { count: Math.floor(age / minuteMs) });
  }
  if (age < dayMs) {
    return t('connector_status_synced_hours_ago', { count: Math.floor(age / hourMs) });
  }
  return t('connector_status_synced_days_ago', { count: Math.floor(age / dayMs) });
}
