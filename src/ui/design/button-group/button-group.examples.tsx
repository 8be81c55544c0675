/*
 * Shows the groups in the gallery, one entry for each arrangement. The text buttons share one set
 * of three, so that the entries differ only in the props of the group, while the icon buttons are
 * written out in place.
 */
import { Button } from '../button/button.tsx';
import { IconButton } from '../button/icon-button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Check, Close } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { ButtonGroup, type ButtonGroupProps } from './button-group.tsx';
import { IconButtonGroup } from './icon-button-group.tsx';

export const examples: Examples = {
  Horizontal: () => <Choice />,
  Reversed: () => <Choice reverse />,
  Vertical: () => (
    <div style={{ width: 240 }}>
      <Choice layout="vertical" />
    </div>
  ),
  'Full width': () => (
    <div style={{ width: 400 }}>
      <Choice size="large" fullWidth />
    </div>
  ),
  // The first two are square to the group and stand 4 apart; the rounded one after them gets 4 + 4
  // = 8.
  Icons: () => (
    <IconButtonGroup>
      {({ getButtonProps }) => (
        <>
          <IconButton {...getButtonProps()} variant="opacity" aria-label="Accept">
            <UIIcon src={Check} />
          </IconButton>
          <IconButton {...getButtonProps()} variant="opacity" aria-label="Reject">
            <UIIcon src={Close} />
          </IconButton>
          <IconButton {...getButtonProps({ isRounded: true })} variant="outline" aria-label="Close">
            <UIIcon src={Close} />
          </IconButton>
        </>
      )}
    </IconButtonGroup>
  ),
};

/**
 * The props go to the group alone. The buttons sit directly in one fragment, which is what lets
 * `reverse` reorder them.
 */
function Choice(props: Omit<ButtonGroupProps, 'children'>) {
  return (
    <ButtonGroup {...props}>
      {({ getButtonProps }) => (
        <>
          <Button {...getButtonProps({ variant: 'primary' })}>Save</Button>
          <Button {...getButtonProps({ variant: 'opacity' })}>Save as…</Button>
          <Button {...getButtonProps({ variant: 'transparent' })}>Cancel</Button>
        </>
      )}
    </ButtonGroup>
  );
}
