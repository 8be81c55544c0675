import { type FocusEvent, useRef } from 'react';

type Handler = ((event: FocusEvent<HTMLElement>) => void) | undefined;

/** Tells when the focus comes into an element and when it leaves it, not of its steps inside. */
export function useFocusWithin(onFocusWithin: Handler, onBlurWithin: Handler) {
  const holdsFocus = useRef(false);
  return {
    onFocus(event: FocusEvent<HTMLElement>) {
      if (holdsFocus.current) return;
      holdsFocus.current = true;
      onFocusWithin?.(event);
    },
    onBlur(event: FocusEvent<HTMLElement>) {
      if (event.currentTarget.contains(event.relatedTarget)) return;
      holdsFocus.current = false;
      onBlurWithin?.(event);
    },
  };
}
