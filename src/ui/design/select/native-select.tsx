/*
 * Draws the platform's select element with a chevron laid over it. The value comes from the select
 * context, and a change goes out through onChoice with its event, so the element follows the
 * selection instead of keeping its own. Choosing the placeholder reports the empty value.
 */
import { joinClasses } from '../element/join-classes.ts';
import { fieldLook, fieldSize } from '../text-field/field-look.css.ts';
import * as styles from './select.css.ts';
import { useSelectContext } from './select-context.ts';
import { SelectIcon } from './select-icon.tsx';
import type { SelectFormProps } from './select-types.ts';

/** A select as the platform's own drop-down. */
export function NativeSelect({
  size,
  isInvalid,
  rootClassName,
  onChoice,
  placeholder,
  disabled = false,
  required,
  children,
  ...others
}: SelectFormProps) {
  const { selectedItem } = useSelectContext('The native select');
  // The placeholder stays in the list after a choice. This tells only whether it is what the
  // element shows now, for the paler text.
  const hasPlaceholder = Boolean(placeholder) && !selectedItem;
  // With required, the placeholder option is disabled: it can be shown at first but not chosen
  // again.
  return (
    <span
      className={joinClasses(
        rootClassName,
        'tvm-Select--native',
        styles.native,
        selectedItem && 'tvm-Select--isActive',
        selectedItem && styles.active,
      )}
    >
      <select
        {...others}
        disabled={disabled}
        required={required}
        aria-invalid={isInvalid || undefined}
        value={selectedItem?.value ?? ''}
        onChange={(event) => onChoice(event.currentTarget.value, event)}
        className={joinClasses(
          'tvm-Select-trigger',
          hasPlaceholder && 'tvm-Select-trigger--hasPlaceholder',
          fieldLook({ isInvalid, disabled }),
          fieldSize({ size }),
          styles.trigger({ hasPlaceholder, isNative: true }),
        )}
      >
        {placeholder && (
          <option value="" disabled={required}>
            {placeholder}
          </option>
        )}
        {children}
      </select>
      <SelectIcon hasPlaceholder={hasPlaceholder} isInvalid={isInvalid} isNative />
    </span>
  );
}
