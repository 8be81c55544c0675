/*
 * Draws a select as a button that opens a menu, with a hidden input that carries the value into a
 * form. What is selected comes from the select context, and a chosen row goes out through
 * onChoice, so nothing about the selection is stored here. The menu wrapper supplies the props of
 * trigger and panel, and the code lays its own roles and open state over them. Once the panel has
 * opened, the list is scrolled to the selected option.
 */
import { type ButtonHTMLAttributes, type ReactNode, useMemo, useRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { type IconOverrides, IconOverridesContext } from '../icons/icon-overrides.ts';
import { Menu } from '../menu/menu.ts';
import { fieldLook, fieldSize } from '../text-field/field-look.css.ts';
import type { FieldSize } from '../text-field/field-size.ts';
import * as styles from './select.css.ts';
import { useSelectContext } from './select-context.ts';
import { SelectIcon } from './select-icon.tsx';
import type { SelectFormProps } from './select-types.ts';

/**
 * These reach the menu form only. The native form doesn't receive them.
 */
export interface MenuSelectOnlyProps {
  /** The menu opened or closed. */
  onToggle?: ((event: { isOpen: boolean }) => void) | undefined;
  /** Holds the menu open or closed, whatever the user does. */
  open?: boolean | undefined;
  /**
   * The default is "button", because a button without a type submits the form around it.
   */
  triggerType?: ButtonHTMLAttributes<HTMLButtonElement>['type'];
  /** Shows the accessory of the selected option in the trigger. */
  shouldShowOptionAccessory?: boolean | undefined;
  /** Stands in the trigger where the accessories of options don't. */
  withLeftAccessory?: ReactNode;
}

/** A select as a button with a menu. */
export function MenuSelect({
  id,
  name,
  size,
  isInvalid,
  rootClassName,
  onChoice,
  placeholder,
  disabled = false,
  required,
  onToggle,
  open: forcedOpen,
  triggerType = 'button',
  shouldShowOptionAccessory = true,
  withLeftAccessory,
  children,
  ...others
}: SelectFormProps & MenuSelectOnlyProps) {
  const { selectedItem, selectedIndex } = useSelectContext('The select');
  const listRef = useRef<HTMLDivElement>(null);
  const hasPlaceholder = Boolean(placeholder) && !selectedItem;
  const listboxId = `${id}-listbox`;
  // The two accessories exclude each other: withLeftAccessory shows only when
  // shouldShowOptionAccessory is false, even if the selected option has no accessory.
  const accessory = shouldShowOptionAccessory ? selectedItem?.accessory : withLeftAccessory;
  const label = selectedItem?.label ?? placeholder;

  return (
    <Menu.Wrapper<string>
      onSelection={onChoice}
      onToggle={onToggle}
      matchContainingWidth
      shouldFocusDisabledRows={false}
      initialRow={selectedIndex}
      isBlock
      size={size}
      className={rootClassName}
    >
      {({ getTriggerProps, getContentProps }) => {
        // The panel is given no role, since the segment inside it is the listbox that
        // aria-controls points to.
        const content = getContentProps({ role: undefined, 'aria-label': others['aria-label'] });
        // Only undefined leaves the decision to the menu. An explicit false holds it closed, which
        // || would not do.
        const isOpen = forcedOpen ?? content.open;
        // False becomes undefined for aria-invalid and aria-required, so the attribute is left out
        // instead of written as "false". The active descendant is named only while the list is
        // open.
        const attributes = {
          ...others,
          role: 'combobox',
          'aria-activedescendant': isOpen ? selectedItem?.activeID : undefined,
          'aria-autocomplete': 'none',
          'aria-haspopup': 'listbox',
          'aria-controls': listboxId,
          'aria-expanded': isOpen,
          'aria-invalid': isInvalid || undefined,
          'aria-required': required || undefined,
          id,
        } as const;
        // A button of this kind submits no chosen value, so the hidden input does. It is empty
        // while nothing is selected, and disabled together with the trigger, which keeps it out of
        // the form's data. A disabled trigger gets the plain attributes without the menu's trigger
        // props, so no handler of the menu is attached to it.
        return (
          <>
            <input
              type="hidden"
              name={name}
              value={selectedItem?.value ?? ''}
              disabled={disabled}
            />
            <button
              {...(disabled ? attributes : getTriggerProps(attributes))}
              type={triggerType}
              disabled={disabled}
              className={joinClasses(
                'tvm-Select-trigger',
                hasPlaceholder && 'tvm-Select-trigger--hasPlaceholder',
                fieldLook({ isInvalid, disabled }),
                fieldSize({ size }),
                styles.trigger({ hasPlaceholder, isNative: false }),
              )}
            >
              <span className={joinClasses('tvm-Select-trigger__content', styles.triggerContent)}>
                {accessory && <TriggerAccessory size={size}>{accessory}</TriggerAccessory>}
                <span
                  className={joinClasses(
                    Boolean(accessory) && 'tvm-Select-trigger-label',
                    styles.label,
                  )}
                >
                  {label}
                </span>
              </span>
              <SelectIcon hasPlaceholder={hasPlaceholder} isInvalid={isInvalid} isNative={false} />
            </button>
            <Menu.Content
              {...content}
              open={isOpen}
              onContentOpened={() => showSelectedOption(listRef.current)}
            >
              <Menu.Segment
                ref={listRef}
                _withoutPadding
                role="listbox"
                id={listboxId}
                aria-label={others['aria-label']}
                aria-labelledby={others['aria-labelledby']}
                className={joinClasses('tvm-Select-menu', styles.menu)}
              >
                {children}
              </Menu.Segment>
            </Menu.Content>
          </>
        );
      }}
    </Menu.Wrapper>
  );
}

/** A long list opens where the selected option is. The page around it must not scroll. */
function showSelectedOption(list: HTMLElement | null) {
  const option = list?.querySelector('[aria-selected="true"]');
  // Without a selected option the list stays at its present position.
  if (!list || !option) return;
  const listBox = list.getBoundingClientRect();
  const optionBox = option.getBoundingClientRect();
  const isInView = optionBox.top >= listBox.top && optionBox.bottom <= listBox.bottom;
  // Puts the top edge of the option at the middle of the list. With a list at 100, 200 high, and
  // an option at 700, it adds 700 - 100 - 100 = 500, and the option lands at 200. Only the list's
  // own scrollTop is set, because scrollIntoView could move the page too. The browser limits the
  // result at both ends.
  if (!isInView) list.scrollTop += optionBox.top - listBox.top - listBox.height / 2;
}

/** Icons of options are as large as in the list, and larger only beside the larger text. */
function TriggerAccessory({ size, children }: { size: FieldSize; children: ReactNode }) {
  // Kept until the size changes, so that icons reading this context aren't drawn again for an
  // equal object.
  const overrides = useMemo<IconOverrides>(
    () => ({ UIIconOverrides: { size: size === 'large' ? 'medium' : 'small' } }),
    [size],
  );
  return (
    <IconOverridesContext value={overrides}>
      <span className={joinClasses('tvm-Select-trigger--withAccessory', styles.accessory)}>
        {children}
      </span>
    </IconOverridesContext>
  );
}
