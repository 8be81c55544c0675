import { createContext } from 'react';

export type SegmentValue = string | number;

export interface SegmentedControlContextValue {
  shownValue: SegmentValue | undefined;
  /** The option that the Tab key reaches. */
  tabStop: SegmentValue | undefined;
  choose: (value: SegmentValue) => void;
  /** Makes an option known; the result forgets it. */
  register: (value: SegmentValue, element: HTMLElement) => () => void;
}

export const SegmentedControlContext = createContext<SegmentedControlContextValue>({
  shownValue: undefined,
  tabStop: undefined,
  choose: () => {},
  register: () => () => {},
});
