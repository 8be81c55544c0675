import { type RefObject, useEffect, useRef } from 'react';

/** Whether the Tab key moves the focus right now, not the pointer or a program. */
export function useTabKey(): RefObject<boolean> {
  const isPressed = useRef(false);
  useEffect(() => {
    const follow = (event: Event) => {
      const isKeyDown = event instanceof KeyboardEvent && event.type === 'keydown';
      isPressed.current = isKeyDown && event.key === 'Tab';
    };
    const types = ['keydown', 'keyup', 'pointerdown'] as const;
    for (const type of types) document.addEventListener(type, follow, true);
    return () => {
      for (const type of types) document.removeEventListener(type, follow, true);
    };
  }, []);
  return isPressed;
}
