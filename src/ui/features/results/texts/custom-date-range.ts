import { atom, useAtom } from 'jotai';
import { useMemo } from 'react';

export type DateRange = readonly [start: Date, end: Date];

const chosenRangeAtom = atom<DateRange | undefined>(undefined);

/** The days that a search is narrowed to by hand: the last week until the user chooses others. */
export function useCustomDateRange() {
  const [chosen, handleCustomDateRangeChange] = useAtom(chosenRangeAtom);
  const customDateRange = useMemo(() => chosen ?? lastWeek(), [chosen]);
  return { customDateRange, handleCustomDateRangeChange };
}

function lastWeek(): DateRange {
  const end = new Date();
  const start = new Date(end);
  start.setDate(end.getDate() - 7);
  return [start, end];
}
