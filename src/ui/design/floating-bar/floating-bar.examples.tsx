/*
 * Shows the bar with a text and two icon buttons, in a positioned box that it can hang on to. The
 * span makes the buttons one flex item, so the bar's gap falls between text and buttons, not
 * between the buttons.
 */
import { IconButton } from '../button/icon-button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Close } from '../icons/component-glyphs.ts';
import { Trash } from '../icons/glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { FloatingBar } from './floating-bar.tsx';

export const examples: Examples = {
  FloatingBar: () => (
    <div style={{ position: 'relative', height: 120 }}>
      <FloatingBar aria-label="Selection">
        4 selected
        <span>
          <IconButton variant="borderless" iconSize={18} aria-label="Delete">
            <UIIcon src={Trash} />
          </IconButton>
          <IconButton variant="borderless" iconSize={18} aria-label="Close">
            <UIIcon src={Close} />
          </IconButton>
        </span>
      </FloatingBar>
    </div>
  ),
};
