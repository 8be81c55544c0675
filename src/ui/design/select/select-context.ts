import { createContext, type ReactNode, useContext } from 'react';

export interface SelectedItem {
  value: string;
  /** What the trigger shows. */
  label: ReactNode;
  accessory: ReactNode;
  /** Id of the option's element. */
  activeID: string;
}

/** What a select hands to its trigger and its options. */
export interface SelectContextValue {
  isNative: boolean;
  /** Absent while nothing is selected. */
  selectedItem: SelectedItem | undefined;
  /** Position of the selected item among the options. */
  selectedIndex: number | undefined;
  /** Selects the option with the value, when there is one. */
  setActiveValue: (value: string) => void;
  isControlled: boolean;
  selectId: string;
}

export const SelectContext = createContext<SelectContextValue | null>(null);

export function useSelectContext(part: string): SelectContextValue {
  const context = useContext(SelectContext);
  if (!context) throw new Error(`tvm-components - Invariant: ${part} has to stand in a Select`);
  return context;
}

export function optionId(selectId: string, value: string): string {
  return `${selectId}-${value}`;
}
