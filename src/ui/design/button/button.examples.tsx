/*
 * Shows the buttons in their variants, sizes, tones and states as a set of named examples. Each
 * entry is a function without arguments that returns elements, mostly a cluster filled by mapping
 * over a list of prop values. The two lists at the top are shared, so a variant added there
 * appears in several examples at once. Keys within one mapped list must stay unique, which is why
 * lists made from two values join both in the key.
 */
import type { Examples } from '../gallery/examples.ts';
import { Check, Close, Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Cluster } from '../layout/cluster.tsx';
import { Menu } from '../menu/menu.ts';
import { Button } from './button.tsx';
import { ButtonBar } from './button-bar.tsx';
import type { ButtonVariant, PseudoClass } from './button-types.ts';
import { IconButton } from './icon-button.tsx';
import { SplitButton } from './split-button.tsx';
import { ToggleButton, ToggleButtonGroupContext } from './toggle-button.tsx';

/**
 * Feeds the examples for variants, tones, disabled buttons and icon buttons. The order here is the
 * order on the screen.
 */
const variants: readonly ButtonVariant[] = [
  'primary',
  'filled',
  'opacity',
  'outline',
  'borderless',
  'transparent',
];
/**
 * Each name serves both as the forced state and as the label of its buttons.
 */
const states: readonly PseudoClass[] = ['hover', 'active', 'focus'];

export const examples: Examples = {
  // One label for all, so that nothing but the variant differs.
  Variants: () => (
    <Cluster gap="8">
      {variants.map((variant) => (
        <Button key={variant} variant={variant}>
          Share stack
        </Button>
      ))}
    </Cluster>
  ),
  // The icon gets no size of its own here; the button's size decides it.
  Sizes: () => (
    <Cluster gap="8">
      {(['small', 'medium', 'large', 'xlarge'] as const).map((size) => (
        <Button key={size} variant="outline" size={size} withIconStart={<UIIcon src={Check} />}>
          Mark as done
        </Button>
      ))}
    </Cluster>
  ),
  // Two tones times six variants give twelve buttons in one flat list. A key of the variant alone
  // would occur twice, so the tone goes in front, as in `destructive primary`. The neutral tone is
  // what the other examples show.
  Tones: () => (
    <Cluster gap="8">
      {(['destructive', 'attention'] as const).flatMap((tone) =>
        variants.map((variant) => (
          <Button key={`${tone} ${variant}`} variant={variant} tone={tone}>
            Delete
          </Button>
        )),
      )}
    </Cluster>
  ),
  // Forces the states through `_pseudoClass`, so they can be seen side by side without pointer or
  // keyboard. Three states times three variants give nine buttons, grouped by state.
  States: () => (
    <Cluster gap="8">
      {states.flatMap((state) =>
        (['primary', 'opacity', 'outline'] as const).map((variant) => (
          <Button key={`${state} ${variant}`} variant={variant} _pseudoClass={[state]}>
            {state}
          </Button>
        )),
      )}
    </Cluster>
  ),
  'Loading and disabled': () => (
    <Cluster gap="8">
      <Button variant="primary" isLoading>
        Saving
      </Button>
      <Button variant="outline" isLoading>
        Saving
      </Button>
      {variants.map((variant) => (
        <Button key={variant} variant={variant} disabled>
          Share
        </Button>
      ))}
    </Cluster>
  ),
  'With a menu': () => (
    <Cluster gap="8">
      <Button variant="opacity" withDropdownIcon>
        Last 7 days
      </Button>
      <Button variant="borderless" size="small" withDropdownIcon>
        Sort
      </Button>
      <IconButton variant="borderless" withDropdownIcon aria-label="Details">
        <UIIcon src={Info} />
      </IconButton>
    </Cluster>
  ),
  // The menu is passed as a function that returns its items, while the children are the label of
  // the main part.
  SplitButton: () => (
    <SplitButton
      menuLabel="More download options"
      renderMenu={() => <Menu.ActionItem>Save a copy</Menu.ActionItem>}
    >
      Download
    </SplitButton>
  ),
  // The box starts 260 pixels wide and can be dragged wider or narrower, to try the bar with more
  // or less room. CSS ignores `resize` while the overflow is visible, so `overflow: 'hidden'` has
  // to stay. The buttons carry an `id` besides their key, and the trigger of the menu is a button
  // handed over ready made.
  ButtonBar: () => (
    <div style={{ width: 260, resize: 'horizontal', overflow: 'hidden', padding: 4 }}>
      <ButtonBar.Overflow
        menuTrigger={
          <Button variant="borderless" withDropdownIcon>
            More
          </Button>
        }
      >
        {['Share', 'Rename', 'Move', 'Copy link'].map((name) => (
          <Button key={name} id={`bar-${name}`} variant="opacity">
            {name}
          </Button>
        ))}
      </ButtonBar.Overflow>
    </div>
  ),
  // Ten buttons: six variants, three circular sizes and a disabled one. The two mapped lists are
  // separate children, so their keys can't clash with each other. Each button has an `aria-label`,
  // as an icon gives it no text to be named by.
  IconButton: () => (
    <Cluster gap="8">
      {variants.map((variant) => (
        <IconButton key={variant} variant={variant} aria-label="Close">
          <UIIcon src={Close} />
        </IconButton>
      ))}
      {(['small', 'medium', 'large'] as const).map((size) => (
        <IconButton key={size} variant="opacity" shape="circular" size={size} aria-label="Close">
          <UIIcon src={Close} />
        </IconButton>
      ))}
      <IconButton variant="borderless" disabled aria-label="Close">
        <UIIcon src={Close} />
      </IconButton>
    </Cluster>
  ),
  'Little room': () => (
    <div style={{ width: 160 }}>
      <Button variant="primary">Enregistrer les modifications et fermer</Button>
    </div>
  ),
  'On a picture': () => (
    <div
      style={{ padding: 16, background: 'linear-gradient(120deg, #0b9db6, #ffb486 60%, #0f1b3e)' }}
    >
      <Cluster gap="8">
        <IconButton isOnPicture iconSize={18} aria-label="Close">
          <UIIcon src={Close} />
        </IconButton>
        <Button isOnPicture iconSize={18} withIconStart={<UIIcon src={Info} />}>
          Change cover
        </Button>
      </Cluster>
    </div>
  ),
  'Icons of 18 px': () => (
    <Cluster gap="8">
      <IconButton variant="borderless" iconSize={18} aria-label="Details">
        <UIIcon src={Info} />
      </IconButton>
      <Button variant="opacity" iconSize={18} withIconStart={<UIIcon src={Info} />}>
        Details
      </Button>
      {(['primary', 'opacity', 'outline'] as const).map((variant) => (
        <IconButton
          key={variant}
          variant={variant}
          shape="circular"
          iconSize={18}
          disabled
          aria-label="Send"
        >
          <UIIcon src={Check} />
        </IconButton>
      ))}
    </Cluster>
  ),
  // The first button gets no `isSelected` and keeps its own state, while the next two are told
  // theirs. The last two take their state from the context: `selected` is `list`, so the button
  // with that value is pressed and `grid` is not. The group also sets their variant and size.
  ToggleButton: () => (
    <Cluster gap="8">
      <ToggleButton iconSrc={Info} aria-label="Details" />
      <ToggleButton iconSrc={Info} aria-label="Details" isSelected />
      <ToggleButton iconSrc={Check} withTextEnd="Only mine" variant="outline" isSelected />
      <ToggleButtonGroupContext
        value={{ isInsideGroup: true, selected: 'list', variant: 'filled', size: 'small' }}
      >
        <ToggleButton value="list" withTextEnd="List" />
        <ToggleButton value="grid" withTextEnd="Grid" />
      </ToggleButtonGroupContext>
    </Cluster>
  ),
};
