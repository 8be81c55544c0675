/*
 * Renders the pointer into the body and places it over the middle of the "chat" chip through
 * custom properties.
 */
import { useLayoutEffect, useRef } from 'react';
import { createPortal } from 'react-dom';
import * as styles from './smart-chips-coachmark.css.ts';

/** Taps on the first chip, as the user will. */
export function SmartChipsCoachmark() {
  const ref = useRef<HTMLDivElement>(null);
  // Measured once, before paint, so the pointer isn't seen elsewhere first. It won't follow a chip
  // that moves later.
  useLayoutEffect(() => {
    const chip = document.querySelector('[data-smart-chip="chat"]');
    if (!chip) return;
    const { left, top, width, height } = chip.getBoundingClientRect();
    ref.current?.style.setProperty('--target-x', `${left + width / 2}px`);
    ref.current?.style.setProperty('--target-y', `${top + height / 2}px`);
  }, []);
  return createPortal(
    <div ref={ref} aria-hidden="true" className={styles.coachmark} />,
    document.body,
  );
}
