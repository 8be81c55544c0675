import type { ReactNode } from 'react';
import { Button } from '#ui/design/button/button.tsx';

export interface NextStepButtonProps {
  onClick: () => void;
  children: ReactNode;
}

/** Leads to the next step of a tour, and by keyboard on from there. */
export function NextStepButton({ onClick, children }: NextStepButtonProps) {
  return (
    <Button ref={takeLostFocus} variant="outline" size="small" onClick={onClick}>
      {children}
    </Button>
  );
}

/** The step before had it and is gone. */
export function takeLostFocus(element: HTMLElement | null): void {
  if (document.activeElement === document.body) element?.focus({ preventScroll: true });
}
