import type { KeyboardEvent } from 'react';

const steps: Readonly<Record<string, number>> = {
  ArrowRight: 1,
  ArrowDown: 1,
  ArrowLeft: -1,
  ArrowUp: -1,
};

/** Arrows lead from one button to the next, and round. Returns the one that has the keyboard now. */
export function stepFocus(event: KeyboardEvent<HTMLElement>): HTMLElement | undefined {
  const step = steps[event.key];
  if (!step) return undefined;
  event.preventDefault();
  const buttons = [...event.currentTarget.querySelectorAll<HTMLElement>('button')];
  const place = buttons.findIndex((button) => button.matches(':focus'));
  const next = buttons[(place + step + buttons.length) % buttons.length];
  next?.focus();
  return next;
}
