/*
 * Draws a toggle button that works alone or inside a group. Its look and its pressed state are
 * looked up in order: the button's own property, then the group's context, then a default or the
 * button's own state. A click in a group goes the other way: it is reported to the group, and the
 * pressed look changes once a new selection comes back through the context.
 */
import {
  type ComponentPropsWithRef,
  createContext,
  type MouseEvent,
  type ReactNode,
  useContext,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { Glyph } from '../icons/glyph.tsx';
import { controlIconSize } from '../icons/icon-size.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Box } from '../layout/box.tsx';
import { Cluster } from '../layout/cluster.tsx';
import { type OverlayColor, stateOverlay } from '../theme/state-overlay.ts';
import { typeSizeToken } from '../tokens/type-size-token.ts';
import type { ButtonSize, PseudoClass } from './button-types.ts';
import { toggleButton } from './toggle-button.css.ts';

type ToggleValue = string | number;
type ToggleVariant = 'filled' | 'borderless' | 'outline';
type ToggleClick = MouseEvent<HTMLButtonElement>;
type FontFamily = 'Action' | 'Text' | 'Title';

/**
 * The flag isInsideGroup tells a real group from the default value of the context. It can't be
 * read from selected, because null is also what a group holds while nothing is pressed.
 */
export interface ToggleButtonGroupContextValue {
  size?: ButtonSize;
  shape?: 'standard' | 'circular';
  /** The pressed one, or several of them. */
  selected: ToggleValue | readonly ToggleValue[] | null;
  variant?: ToggleVariant;
  isInsideGroup: boolean;
  /**
   * The value is undefined when the clicked button was given none.
   */
  onToggleClick?: (event: { value: ToggleValue | undefined; evt: ToggleClick }) => void;
  fontFamily?: FontFamily;
}

/** What a group says about the buttons in it. A button's own properties win. */
export const ToggleButtonGroupContext = createContext<ToggleButtonGroupContextValue>({
  selected: null,
  isInsideGroup: false,
});

/**
 * The native value is replaced by a narrower type and is not passed on to the element. Children
 * are left out because the content is built from iconSrc and withTextEnd.
 */
export interface ToggleButtonProps
  extends Omit<ComponentPropsWithRef<'button'>, 'value' | 'children'> {
  /** The button's value inside a group. */
  value?: ToggleValue;
  /** Pressed or not, when the owner keeps that. */
  isSelected?: boolean;
  variant?: ToggleVariant;
  size?: ButtonSize;
  shape?: 'standard' | 'circular';
  iconSrc?: Glyph;
  /** A text after the icon. */
  withTextEnd?: ReactNode;
  fontFamily?: FontFamily;
  onSelection?: (event: { isSelected: boolean; evt: ToggleClick }) => void;
  /** Shows a state for good. */
  _pseudoClass?: PseudoClass;
}

/** An icon that stays pressed, alone or in a group. */
export function ToggleButton({
  value,
  isSelected: controlledSelection,
  variant,
  size,
  shape,
  iconSrc,
  withTextEnd,
  fontFamily,
  onClick,
  onSelection,
  _pseudoClass: pseudoClass,
  className,
  style,
  ...others
}: ToggleButtonProps) {
  const group = useContext(ToggleButtonGroupContext);
  const [ownSelection, setOwnSelection] = useState(controlledSelection ?? false);
  // The nullish operator lets an explicit false win: with isSelected={false} the button stays
  // unpressed even if the group has selected its value.
  const isSelected =
    controlledSelection ??
    (group.isInsideGroup ? isPressedIn(group.selected, value) : ownSelection);
  const effectiveVariant = variant ?? group.variant ?? 'borderless';
  const effectiveSize = size ?? group.size ?? 'medium';
  // A button with a text is standard even when it, or its group, asks for circular.
  const effectiveShape = withTextEnd ? 'standard' : (shape ?? group.shape ?? 'standard');
  const font = fontFamily ?? group.fontFamily ?? 'Action';
  const colors = isSelected ? selectedColors : restColors;

  // Inside a group the button changes no state and doesn't call onSelection; the group alone
  // decides what is pressed. The caller's onClick runs last in either case.
  function click(evt: ToggleClick) {
    if (group.isInsideGroup) {
      group.onToggleClick?.({ value, evt });
    } else {
      onSelection?.({ isSelected: !ownSelection, evt });
      setOwnSelection(!ownSelection);
    }
    onClick?.(evt);
  }

  // The radius variants end at large, so xlarge borrows that one; the other sizes find a variant
  // of their own name. A medium button thus gets Radius.Small, and an xlarge one Radius.Medium.
  const radius = effectiveSize === 'xlarge' ? 'large' : effectiveSize;
  // The type stands before the spread, so a caller can replace it, and without one a click doesn't
  // submit a form. What follows the spread can't be overridden. Two backgrounds lie on each other:
  // the button carries the tints for hover and press, and the box inside it the tint of the
  // pressed state.
  const button = (
    <button
      type="button"
      {...others}
      aria-pressed={isSelected}
      onClick={click}
      {...stateOverlay({
        direction: 'up',
        className: joinClasses(
          toggleButton({
            variant: effectiveVariant,
            boxShadow: pseudoClass === 'focus' ? 'focus' : undefined,
            borderRadius: effectiveShape === 'circular' ? 'circular' : radius,
          }),
          className,
        ),
        ...(style && { style }),
        bgColors: { base: colors.hover, active: colors.active },
        state: pseudoClass ?? 'auto',
      })}
    >
      <Box
        tagName="span"
        display="flex"
        alignItems="center"
        backgroundColor={colors.overlay}
        padding={paddings[effectiveSize]}
      >
        {iconSrc && <UIIcon src={iconSrc} size={controlIconSize(effectiveSize)} />}
        {withTextEnd && (
          <Box
            tagName="span"
            paddingX="Micro XSmall"
            fontFamily={font}
            letterSpacing={font === 'Action' ? 'Action' : undefined}
            fontSize={typeSizeToken({ font, size: effectiveSize })}
            fontWeight={font === 'Action' ? 'Strong' : 'Base'}
          >
            {withTextEnd}
          </Box>
        )}
      </Box>
    </button>
  );
  // Class, style and the remaining properties stay on the button; the item around it gets none of
  // them.
  return group.isInsideGroup ? <Cluster.Item>{button}</Cluster.Item> : button;
}
ToggleButton.displayName = 'ToggleButton';

/**
 * The overlay fills the inner box whether or not the button is hovered. The other two go to
 * stateOverlay, hover under the name of base.
 */
interface StateColors {
  overlay: OverlayColor;
  hover: OverlayColor;
  active: OverlayColor;
}

const selectedColors: StateColors = {
  overlay: 'Opacity Surface - State 2',
  hover: 'Opacity Surface - State 1',
  active: 'Opacity Surface - State 2',
};

const restColors: StateColors = {
  overlay: 'transparent',
  hover: 'Opacity Surface',
  active: 'Opacity Surface - State 1',
};

const paddings = {
  small: 'Micro XSmall',
  medium: 'Micro XSmall',
  large: 'Micro Small',
  xlarge: 'Micro Medium',
} as const;

/**
 * Serves groups with one selected value and groups with several. Values are compared without
 * conversion, so 1 and '1' are different buttons.
 */
function isPressedIn(
  selected: ToggleButtonGroupContextValue['selected'],
  value: ToggleValue | undefined,
): boolean {
  // Null has to be ruled out before the next line, since its typeof is 'object' too and calling
  // includes on it would throw. After that, an object can only be the list. A button without a
  // value is never pressed by its group.
  if (selected === null || value === undefined) return false;
  return typeof selected === 'object' ? selected.includes(value) : selected === value;
}
