import { type ComponentProps, type RefObject, useCallback } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import {
  TextInputElement,
  type TextInputHandle,
} from '#ui/design/text-field/text-input-element.tsx';
import * as styles from './omnibox-field.css.ts';
import { useContainedWheelScroll } from './use-contained-wheel-scroll.ts';

/** What others can do with the field of an omnibox, whether it has one line or many. */
export type OmniboxInput = TextInputHandle | HTMLTextAreaElement;

type InputProps = Omit<
  ComponentProps<'input'> & ComponentProps<'textarea'>,
  'ref' | 'size' | 'className'
>;

export interface OmniboxInputElementProps extends InputProps {
  inputRef: RefObject<OmniboxInput | null>;
  /** Grows with the text, which may have line breaks. */
  isMultiLine: boolean;
  /** Something else is shown in the place of the text. */
  isCovered: boolean;
}

/** The field itself. */
export function OmniboxInputElement({
  inputRef,
  isMultiLine,
  isCovered,
  ...others
}: OmniboxInputElementProps) {
  const ref = useCallback(
    (input: OmniboxInput | null) => {
      inputRef.current = input;
    },
    [inputRef],
  );
  // An empty field is no reason to hold the page.
  useContainedWheelScroll(inputRef, isMultiLine && others.value !== '');
  return isMultiLine ? (
    <TextArea
      {...others}
      ref={ref}
      isTransparent
      className={joinClasses(styles.input({ isCovered }), styles.area)}
    />
  ) : (
    <TextInputElement {...others} ref={ref} className={styles.input({ isCovered })} />
  );
}
