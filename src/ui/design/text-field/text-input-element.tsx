/*
 * Draws a bare input and hands its owner a small handle in place of the DOM element. The handle
 * keeps the ref and not the element, so each member looks up the current input when it is used and
 * falls back to doing nothing, or to an empty result, while there is none. Members that touch the
 * selection go through one check of the input's type first.
 */
import {
  type ComponentPropsWithoutRef,
  type Ref,
  type RefObject,
  useImperativeHandle,
  useRef,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { ElementHandle } from '../overlay/anchor.ts';
import { placeholder } from './field-look.css.ts';
import * as styles from './text-input.css.ts';

/** What the owner of an input can do with it. */
export interface TextInputHandle extends ElementHandle {
  focus: (options?: FocusOptions) => void;
  select: () => void;
  blur: () => void;
  /** The text. Pass it as a property instead of setting it here. */
  value: string;
  /** These three members are absent for types without a selection, such as "email". */
  readonly selectionStart: number | null | undefined;
  readonly selectionEnd: number | null | undefined;
  readonly selectionDirection: HTMLInputElement['selectionDirection'] | undefined;
  /**
   * Does nothing for types without a selection.
   */
  setSelectionRange: (...range: Parameters<HTMLInputElement['setSelectionRange']>) => void;
  /**
   * Warns on each call, and gives null while no input is mounted.
   */
  DEPRECATED_unwrapDOMNode: () => HTMLInputElement | null;
}

export interface TextInputElementProps extends ComponentPropsWithoutRef<'input'> {
  ref?: Ref<TextInputHandle> | undefined;
}

/** The input itself. */
export function TextInputElement({
  ref,
  type = 'text',
  className,
  ...others
}: TextInputElementProps) {
  const inputRef = useRef<HTMLInputElement>(null);
  // The empty list keeps one handle for as long as the input is mounted. That is enough because
  // the handle closes over the ref alone; anything taken from the properties would go stale.
  useImperativeHandle(ref, () => createHandle(inputRef), []);
  return (
    <input
      {...others}
      ref={inputRef}
      type={type}
      className={joinClasses('tvm-TextInput-input', styles.input(), placeholder, className)}
    />
  );
}
TextInputElement.displayName = 'TextInput.Input';

/** Browsers throw when the selection of any other type is touched. */
const typesWithSelection = new Set(['text', 'search', 'url', 'tel', 'password']);

function createHandle(inputRef: RefObject<HTMLInputElement | null>): TextInputHandle {
  // The type is read from the element at each call, so a changed type counts at once. For "email"
  // the result is undefined, and the optional chaining in the callers turns that into undefined or
  // a skipped call.
  const withSelection = () => {
    const input = inputRef.current;
    return input && typesWithSelection.has(input.type) ? input : undefined;
  };
  return {
    focus: (options) => inputRef.current?.focus(options),
    select: () => inputRef.current?.select(),
    blur: () => inputRef.current?.blur(),
    get value() {
      return inputRef.current?.value ?? '';
    },
    set value(text) {
      console.warn(
        'Setting values through the element is strongly discouraged. Pass the value down as a property instead.',
      );
      // This writes to the element directly and fires no change event, so state held by the owner
      // does not follow.
      if (inputRef.current) inputRef.current.value = text;
    },
    get selectionStart() {
      return withSelection()?.selectionStart;
    },
    get selectionEnd() {
      return withSelection()?.selectionEnd;
    },
    get selectionDirection() {
      return withSelection()?.selectionDirection;
    },
    setSelectionRange: (...range) => withSelection()?.setSelectionRange(...range),
    DEPRECATED_unwrapDOMNode() {
      console.warn('Accessing the DOM node directly is highly discouraged.');
      return inputRef.current;
    },
    get contextElement() {
      return inputRef.current;
    },
  };
}
