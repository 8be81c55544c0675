/*
 * Joins the options, the selection and the look of a select, and draws it as a menu or as the
 * platform's drop-down. The options are read from the children, the selected one is found among
 * them, and context carries it down to trigger and rows. A choice comes back up through one
 * callback, which reports it and then stores it unless the owner controls the value. The props of
 * the two forms are kept apart here.
 */
import { type ReactNode, type Ref, useCallback, useImperativeHandle, useMemo } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { FieldSize } from '../text-field/field-size.ts';
import { normalizeFieldSize } from '../text-field/field-size.ts';
import { OppositeMode } from '../theme/opposite-mode.tsx';
import { MenuSelect, type MenuSelectOnlyProps } from './menu-select.tsx';
import { NativeSelect } from './native-select.tsx';
import * as styles from './select.css.ts';
import { optionId, SelectContext, type SelectContextValue } from './select-context.ts';
import { SelectOption, SelectOptionGroup } from './select-option.tsx';
import { optionsOf } from './select-options.ts';
import type { ChoiceEvent, SelectFormProps, SharedSelectProps } from './select-types.ts';
import { useSelectedOption } from './use-selected-option.ts';

export interface SelectHandle {
  /** Back to nothing selected. */
  reset: () => void;
}

export interface SelectProps extends SharedSelectProps, MenuSelectOnlyProps {
  /** 24, 32 and 40 pixels high. "standard" is an older name of "medium". */
  size?: FieldSize | 'standard';
  /** With a value the owner decides what is selected. */
  value?: string | undefined;
  defaultValue?: string | undefined;
  /** Draws the platform's own drop-down. */
  isNative?: boolean;
  isInvalid?: boolean;
  'aria-invalid'?: boolean | 'true' | 'false' | undefined;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
  className?: string | undefined;
  /** What the trigger shows for a value, when that isn't the label in the list. */
  transformDisplayValue?: ((value: string) => ReactNode) | undefined;
  selectRef?: Ref<SelectHandle> | undefined;
  onChange?: ((value: string, event: ChoiceEvent) => void) | undefined;
  /** `Select.Option` elements, arrays of them, or `Select.OptionGroup` elements with them. */
  children?: ReactNode;
}

/** A choice of one value from a list. */
export function Select({
  size: givenSize = 'medium',
  value,
  defaultValue,
  isNative = false,
  isInvalid: wantsInvalid = false,
  'aria-invalid': ariaInvalid,
  inverse = false,
  className,
  transformDisplayValue,
  selectRef,
  onChange,
  children,
  onToggle,
  open,
  triggerType,
  shouldShowOptionAccessory,
  withLeftAccessory,
  ...shared
}: SelectProps) {
  const { id: selectId, disabled = false } = shared;
  const size = normalizeFieldSize(givenSize);
  // An empty string counts like an absent value: choices are then stored here.
  const isControlled = Boolean(value);
  // Options in groups come out in the same flat list, so positions count across groups: with day,
  // week and a group holding month, month is at 2.
  const options = useMemo(() => optionsOf(children, SelectOptionGroup), [children]);
  const { selectedOption, select, reset } = useSelectedOption({ options, value, defaultValue });
  useImperativeHandle(selectRef, () => ({ reset }));

  // The label falls back to the option's children when transformDisplayValue is absent or gives
  // null or undefined. The list itself keeps the children. With nothing selected, both
  // selectedItem and selectedIndex are undefined.
  const context = useMemo<SelectContextValue>(
    () => ({
      isNative,
      selectedItem: selectedOption && {
        value: selectedOption.value,
        label: transformDisplayValue?.(selectedOption.value) ?? selectedOption.children,
        accessory: selectedOption.withAccessory,
        activeID: optionId(selectId, selectedOption.value),
      },
      selectedIndex:
        selectedOption && options.findIndex(({ value: of }) => of === selectedOption.value),
      setActiveValue: select,
      isControlled,
      selectId,
    }),
    [isNative, selectedOption, options, transformDisplayValue, select, isControlled, selectId],
  );

  // Reports first, whoever controls the value. A controlled select stops there and waits for a new
  // value from its owner. Otherwise "week" is selected, while the empty value of the native
  // placeholder clears the selection.
  const choose = useCallback(
    (chosen: string, event: ChoiceEvent) => {
      onChange?.(chosen, event);
      if (isControlled) return;
      if (chosen === '') reset();
      else select(chosen);
    },
    [onChange, isControlled, reset, select],
  );

  // A disabled select is not shown as invalid. The attribute may come as a boolean or as text, so
  // the string "false" has to be told from a true value.
  const isInvalid = !disabled && (wantsInvalid || ariaInvalid === true || ariaInvalid === 'true');
  // Size medium gets two class names, tvm-Select--standard and tvm-Select--medium.
  const form: SelectFormProps = {
    ...shared,
    size,
    isInvalid,
    onChoice: choose,
    rootClassName: joinClasses(
      'tvm-Select',
      `tvm-Select--${size === 'medium' ? 'standard' : size}`,
      size === 'medium' && 'tvm-Select--medium',
      wantsInvalid && !disabled && 'tvm-Select--isInvalid',
      disabled && 'tvm-Select--disabled',
      className,
      styles.root({ disabled }),
    ),
    children,
  };
  // The menu's own props are given to MenuSelect alone. NativeSelect spreads what it doesn't know
  // onto the select element, where they don't belong.
  const element = isNative ? (
    <NativeSelect {...form} />
  ) : (
    <MenuSelect
      {...form}
      onToggle={onToggle}
      open={open}
      triggerType={triggerType}
      shouldShowOptionAccessory={shouldShowOptionAccessory}
      withLeftAccessory={withLeftAccessory}
    />
  );
  return (
    <SelectContext value={context}>
      {inverse ? <OppositeMode>{element}</OppositeMode> : element}
    </SelectContext>
  );
}
Select.displayName = 'Select';
Select.Option = SelectOption;
Select.OptionGroup = SelectOptionGroup;
