import type { FeatureValue } from '#services/experimentation/contract.ts';
import { useFeatureEnabled, useFeatureValue } from '#ui/page/flags/use-feature.ts';

/** Stacks that the cloud makes and renews by itself, one of each kind for a user. */
export type AutostackType =
  'NEW_TO_YOU_DOCUMENTS' | 'GITHUB_DAILY_DIGEST' | 'TOPICAL' | 'UNANSWERED_EMAIL';

export type AutostackSchedule =
  | { kind: 'interval'; minuteInterval: number }
  /** 0 is Sunday. In the user's time zone, as the next one. */
  | { kind: 'weekly'; dayOfWeek: number; hourOfDay: number }
  | { kind: 'daily'; hourOfDay: number };

/** Where the user's metadata has the settings of each kind, and how often it is renewed. */
export const autostacks: Readonly<
  Record<AutostackType, { metadataKey: string; schedule: AutostackSchedule }>
> = {
  NEW_TO_YOU_DOCUMENTS: {
    metadataKey: 'VESK_AUTOSTACK_02',
    schedule: { kind: 'daily', hourOfDay: 6 },
  },
  GITHUB_DAILY_DIGEST: {
    metadataKey: 'VESK_AUTOSTACK_03',
    schedule: { kind: 'daily', hourOfDay: 7 },
  },
  UNANSWERED_EMAIL: {
    metadataKey: 'VESK_AUTOSTACK_01',
    schedule: { kind: 'interval', minuteInterval: 60 },
  },
  TOPICAL: {
    metadataKey: 'VESK_AUTOSTACK_04',
    schedule: { kind: 'weekly', dayOfWeek: 1, hourOfDay: 6 },
  },
};

export const autostackTypes = Object.keys(autostacks) as AutostackType[];

const topicalValues: readonly FeatureValue[] = ['ON', 'DEFAULT', 'OPUS_4_6', 'ACTIVITYFEED'];

/** The kinds that this user has. */
export function useEnabledAutostackTypes(): AutostackType[] {
  const enabled: Record<AutostackType, boolean> = {
    NEW_TO_YOU_DOCUMENTS: useFeatureEnabled('vesk_2026_04_20_vip_stack'),
    GITHUB_DAILY_DIGEST: useFeatureEnabled('vesk_2026_03_17_live_stacks'),
    TOPICAL: topicalValues.includes(useFeatureValue('vesk_stacks_2026_03_09_autostack_pertopic')),
    UNANSWERED_EMAIL: useFeatureEnabled('vesk_2026_04_14_unanswered_emails'),
  };
  return (Object.keys(enabled) as AutostackType[]).filter((type) => enabled[type]);
}

/**
 * Whether the last refresh is older than the schedule wants.
 *
 * @param lastRefresh milliseconds since the epoch.
 */
export function isAutostackRefreshDue(
  schedule: AutostackSchedule,
  lastRefresh: number | undefined,
  now = Date.now(),
): boolean {
  if (schedule.kind === 'interval') {
    return lastRefresh === undefined || now - lastRefresh >= schedule.minuteInterval * 60_000;
  }
  const slot = new Date(now);
  if (schedule.kind === 'weekly') {
    slot.setDate(slot.getDate() - ((slot.getDay() - schedule.dayOfWeek + 7) % 7));
  }
  slot.setHours(schedule.hourOfDay, 0, 0, 0);
  return slot.getTime() <= now && (lastRefresh === undefined || lastRefresh < slot.getTime());
}
