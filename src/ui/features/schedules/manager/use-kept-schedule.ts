import { useMemo } from 'react';
import { record, text } from '#api/readers/fields.ts';
import { useKeptForm } from '#ui/thread/prompt/use-kept-form.ts';
import { parseScheduleFrequency, toCronSchedule } from '../model/cron-frequency.ts';
import type { ScheduleFrequency } from '../model/schedule.ts';

/** What the user has changed in the form of a schedule. */
export interface FilledInForm {
  input?: string | undefined;
  schedule?: ScheduleFrequency | undefined;
}

/**
 * Has what is filled in on the disk until the form is left.
 *
 * @param onRestore gets what an earlier run of the application has left. It tells whether that is still wanted.
 */
export function useKeptSchedule(
  fieldId: string,
  { input, schedule }: FilledInForm,
  onRestore: (left: FilledInForm) => boolean,
): void {
  const filledIn = useMemo(
    () =>
      input === undefined && !schedule
        ? undefined
        : { input, rule: schedule && toCronSchedule(schedule).cron_expression },
    [input, schedule],
  );
  useKeptForm(fieldId, {
    filledIn,
    onRestore(left) {
      // Whoever was quicker than the disk writes something new.
      if (filledIn) return true;
      const { input: typed, rule } = record(left) ?? {};
      const cron_expression = text(rule);
      const chosen = cron_expression ? parseScheduleFrequency({ cron_expression }) : undefined;
      return onRestore({ input: text(typed), schedule: chosen });
    },
  });
}
