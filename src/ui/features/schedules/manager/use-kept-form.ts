import { useEffect, useRef, useState } from 'react';
import { record, text } from '#api/readers/fields.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { parseScheduleFrequency, toCronSchedule } from '../model/cron-frequency.ts';
import type { ScheduleFrequency } from '../model/schedule.ts';

/** What the user has changed in the form of a schedule. */
export interface FilledInForm {
  input?: string | undefined;
  schedule?: ScheduleFrequency | undefined;
}

/**
 * Has what is filled in on the disk until the form is left, so that it outlasts a crash, also one while it is saved.
 *
 * @param onRestore gets what an earlier run of the application has left. It tells whether that is still wanted.
 */
export function useKeptForm(
  fieldId: string,
  { input, schedule }: FilledInForm,
  onRestore: (left: FilledInForm) => boolean,
): void {
  const [work] = useState(() => new KeptWork(fieldId));
  const isFilledIn = useRef(false);
  const restore = useStableCallback((left: unknown) => {
    const { input: typed, rule } = record(left) ?? {};
    const cron_expression = text(rule);
    const chosen = cron_expression ? parseScheduleFrequency({ cron_expression }) : undefined;
    if (isFilledIn.current || !left) return;
    if (!onRestore({ input: text(typed), schedule: chosen })) work.forget();
  });
  useEffect(() => {
    let isLeft = false;
    void work.left.then((left) => isLeft || restore(left));
    return () => {
      isLeft = true;
      if (isFilledIn.current) work.forget();
    };
  }, [work, restore]);
  useEffect(() => {
    if (input === undefined && !schedule) return;
    isFilledIn.current = true;
    work.keep({ input, rule: schedule && toCronSchedule(schedule).cron_expression });
  }, [work, input, schedule]);
}
