import type { ComponentPropsWithRef, MouseEvent } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { fieldLook, fieldSize } from './field-look.css.ts';
import { type FieldSize, normalizeFieldSize } from './field-size.ts';
import * as styles from './text-input.css.ts';
import { TextInputElement } from './text-input-element.tsx';

export interface TextInputContainerProps extends ComponentPropsWithRef<'div'> {
  /** 24, 32 and 40 pixels high. "standard" is an older name of "medium". */
  size?: FieldSize | 'standard';
  /** Without a frame, for a surface that has its own. */
  isTransparent?: boolean;
  isInvalid?: boolean;
  disabled?: boolean;
}

/** The frame of a text input. A press on it goes to the input. */
function TextInputContainer({
  size = 'medium',
  isTransparent = false,
  isInvalid = false,
  disabled = false,
  onMouseDown,
  className,
  ...others
}: TextInputContainerProps) {
  function focusInput(event: MouseEvent<HTMLDivElement>) {
    onMouseDown?.(event);
    const { target, currentTarget } = event;
    if (event.defaultPrevented || !(target instanceof Element)) return;
    if (target.closest('input, button, a, [tabindex]')) return;
    // Otherwise the press would take the focus away again.
    event.preventDefault();
    currentTarget.querySelector('input')?.focus();
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: more room to hit the input, nothing else
    <div
      {...others}
      onMouseDown={focusInput}
      className={joinClasses(
        'tvm-TextInput',
        fieldLook({ isTransparent, isInvalid, disabled }),
        fieldSize({ size: normalizeFieldSize(size) }),
        styles.container,
        className,
      )}
    />
  );
}
TextInputContainer.displayName = 'TextInput.Container';

export interface TextInputAccessoryProps extends ComponentPropsWithRef<'span'> {
  position?: 'start' | 'end';
}

/** An icon or a button beside the text. */
function TextInputAccessory({ position = 'start', className, ...others }: TextInputAccessoryProps) {
  return (
    <span
      {...others}
      className={joinClasses('tvm-TextInput-accessory', styles.accessory({ position }), className)}
    />
  );
}
TextInputAccessory.displayName = 'TextInput.Accessory';

/** Chips and the input after them, on as many lines as they need. */
function TextInputChipsContainer({ className, ...others }: ComponentPropsWithRef<'div'>) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-TextInput-chipsContainer', styles.chips, className)}
    />
  );
}
TextInputChipsContainer.displayName = 'TextInput.ChipsContainer';

/**
 * A field for a text of one line.
 *
 * ```tsx
 * <TextInput.Container>
 *   <TextInput.Accessory position="start"><UIIcon src={Search} size="small" /></TextInput.Accessory>
 *   <TextInput.Input type="search" aria-label="Search" />
 * </TextInput.Container>
 * ```
 */
export const TextInput = {
  Container: TextInputContainer,
  Accessory: TextInputAccessory,
  ChipsContainer: TextInputChipsContainer,
  Input: TextInputElement,
};
