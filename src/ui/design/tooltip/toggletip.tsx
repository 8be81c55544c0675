/*
 * Draws a button whose click opens and closes a bubble. One state, `isOpen`, drives the backdrop,
 * the bubble and `aria-expanded`; a click outside, a second click or Escape on the button sets it
 * back. The focus stays on the button, so the text is also put into a live region, which is filled
 * only while the bubble is open.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { IconButton } from '../button/icon-button.tsx';
import { Info } from '../icons/component-glyphs.ts';
import type { Glyph } from '../icons/glyph.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import { ClickOutside } from '../overlay/click-outside.tsx';
import { announcement } from './toggletip.css.ts';
import { TooltipControl, type TooltipControlProps } from './tooltip-control.tsx';

export interface ToggletipProps
  extends Omit<TooltipControlProps, 'title' | 'open' | 'children' | 'triggerRef'> {
  /** What the bubble says. */
  title?: ReactNode;
  /** Names the button. */
  'aria-label'?: string;
  iconButtonSize?: 'small' | 'medium' | 'large' | 'standard';
  src?: Glyph;
}

/** A small button that opens a bubble on a click and has its text read aloud. */
export function Toggletip({
  title,
  placement: requestedPlacement = 'top',
  inverse,
  openDelay = 0,
  'aria-label': label,
  iconButtonSize = 'small',
  src = Info,
  ...others
}: ToggletipProps) {
  const buttonRef = useRef<HTMLElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  // Where the bubble stands now, as it reports through `onChangePlacement`. This can differ from
  // the requested placement.
  const [placement, setPlacement] = useState(requestedPlacement);
  const size = iconButtonSize === 'standard' ? 'medium' : iconButtonSize;

  // Once closed, the next opening starts from the requested placement again, not from where the
  // last bubble ended up. A request that changes while the bubble is open waits until it closes.
  useEffect(() => {
    if (!isOpen) setPlacement(requestedPlacement);
  }, [isOpen, requestedPlacement]);

  return (
    <>
      <ClickOutside
        className="tvm-Toggletip-backdrop"
        data-testid="tvmToggletipBackdrop"
        isActive={isOpen}
        onClickOutside={() => setIsOpen(false)}
      >
        <IconButton
          ref={buttonRef}
          variant="transparent"
          type="button"
          size={size}
          inverse={inverse ?? false}
          aria-label={label}
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
          onKeyDown={(event) => {
            // With the bubble closed, Escape is left to what lies around the button, such as a
            // dialog that closes on it.
            if (event.key !== 'Escape' || !isOpen) return;
            // A dialog around it stays open.
            event.stopPropagation();
            setIsOpen(false);
          }}
        >
          <UIIcon src={src} size={size} />
        </IconButton>
        <TooltipControl
          {...others}
          triggerRef={buttonRef}
          open={isOpen}
          auto
          inverse={inverse}
          placement={placement}
          onChangePlacement={setPlacement}
          shouldReturnFocus={false}
          openDelay={openDelay}
        >
          {title}
        </TooltipControl>
      </ClickOutside>
      <div role="log" aria-live="assertive" aria-relevant="additions" className={announcement}>
        {isOpen && title}
      </div>
    </>
  );
}
Toggletip.displayName = 'Toggletip';
