import { useState } from 'react';
import type { SelectOptionProps } from './select-options.ts';

export interface SelectionSource {
  options: readonly SelectOptionProps[];
  /** What the owner says is selected. */
  value: string | undefined;
  /** Counts until the user chooses. */
  defaultValue: string | undefined;
}

/**
 * The selected option. It follows `value`, `defaultValue` and the options whenever they change; a
 * value without an option leaves the selection as it is.
 */
export function useSelectedOption({ options, value, defaultValue }: SelectionSource) {
  const [selected, setSelected] = useState<SelectOptionProps>();
  const [followed, setFollowed] = useState<string>();
  const [replacedDefault, setReplacedDefault] = useState<string>();
  const find = (wanted: string | undefined) => options.find((option) => option.value === wanted);

  // Owners make new options in every render; only other values are a change.
  const source = JSON.stringify([value, defaultValue, options.map((option) => option.value)]);
  let current = selected;
  if (source !== followed) {
    setFollowed(source);
    const wanted = value || (defaultValue === replacedDefault ? undefined : defaultValue);
    const option = wanted ? find(wanted) : undefined;
    if (option) {
      current = option;
      setSelected(option);
    }
  }

  return {
    // An option that is still there may have got another label.
    selectedOption: current && (find(current.value) ?? current),
    select(wanted: string) {
      const option = find(wanted);
      if (!option) return;
      setSelected(option);
      setReplacedDefault(defaultValue);
    },
    reset() {
      setSelected(undefined);
      setReplacedDefault(defaultValue);
    },
  };
}
