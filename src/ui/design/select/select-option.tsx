/*
 * Draws options and groups in the form the surrounding select has: platform elements in the native
 * form, menu rows and segments otherwise. Both components read the form from context, so the same
 * children serve either one, and both throw outside a Select.
 */
import type { ReactNode } from 'react';
import { Menu } from '../menu/menu.ts';
import { optionId, useSelectContext } from './select-context.ts';
import type { SelectOptionProps } from './select-options.ts';

/** One value to choose. */
export function SelectOption({ value, children, withAccessory, disabled }: SelectOptionProps) {
  const { isNative, selectedItem, selectId } = useSelectContext('Select.Option');
  // A native option is given its label only. The accessory is dropped here.
  if (isNative) {
    return (
      <option value={value} disabled={disabled}>
        {children}
      </option>
    );
  }
  const isSelected = selectedItem?.value === value;
  // The id is built by the same function as the selected item's activeID, so the trigger's
  // aria-activedescendant finds this row.
  return (
    <Menu.SelectItem
      id={optionId(selectId, value)}
      role="option"
      aria-selected={isSelected}
      value={value}
      selected={isSelected}
      disabled={disabled}
      withLeftAccessory={withAccessory}
    >
      {children}
    </Menu.SelectItem>
  );
}
SelectOption.displayName = 'Select.Option';

export interface SelectOptionGroupProps {
  /** Names the options inside. */
  label: string;
  children?: ReactNode;
}

/** Options that belong together. */
export function SelectOptionGroup({ label, children }: SelectOptionGroupProps) {
  const { isNative } = useSelectContext('Select.OptionGroup');
  if (isNative) return <optgroup label={label}>{children}</optgroup>;
  return (
    <Menu.Segment _withoutPadding withLabel={label}>
      {children}
    </Menu.Segment>
  );
}
SelectOptionGroup.displayName = 'Select.OptionGroup';
