/*
 * Draws the colours of a stack as small round items of a menu: one component for the numbered
 * palette, the other for a custom colour and the way to change it. Both build on `Swatch`, the
 * menu item, and `ColorDot`, the coloured circle with a check when selected. A choice goes out
 * through `onSelect`, and the item's `value` carries the same choice behind `menuKey`. Nothing is
 * stored here, so the selection follows the props.
 */
import type { ReactNode } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { customColorIndex, isValidHexColor } from '#stack-model/stack.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { Edit, Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { stackColorCount } from '#ui/design/stack-sign/stack-colors.ts';
import { themeOverrideVars } from '#ui/design/theme/theme-overrides.ts';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import * as styles from './color-picker.css.ts';
import { stackColorTheme } from './stack-color-theme.ts';

/** In the order of the colours' numbers, the first of which is grey. */
const hueNames: readonly PlainMessageKey[] = [
  ...(['stack_color_blue', 'stack_color_cyan', 'stack_color_green'] as const),
  ...(['stack_color_yellow', 'stack_color_orange', 'stack_color_red'] as const),
  ...(['stack_color_magenta', 'stack_color_purple'] as const),
];

export interface StackColorPaletteProps {
  colorIndex: number;
  /** Begins the value that the menu reports, such as "COLOR|3". */
  menuKey: string;
  onSelect: (colorIndex: number) => void;
}

/** The colours that a stack can have, inside a menu. */
export function StackColorPalette({ colorIndex, menuKey, onSelect }: StackColorPaletteProps) {
  const { t } = useTranslation();
  // Index 0 looks up place -1, finds nothing and is grey. Index 3 is green; index 11 comes to the
  // same place, (11 - 1) % 8 = 2, and is deep green. The names are also the React keys, so they
  // must differ: index 17 would repeat the name of 9.
  const nameOf = (index: number) => {
    const hue = hueNames[(index - 1) % hueNames.length];
    if (!hue) return t('stack_color_grey');
    return index > hueNames.length ? t('stack_color_deep', { color: t(hue) }) : t(hue);
  };
  return (
    <div className={styles.swatches}>
      {Array.from({ length: stackColorCount + 1 }, (_, index) => (
        <Swatch
          key={nameOf(index)}
          label={nameOf(index)}
          value={`${menuKey}|${index}`}
          isSelected={index === colorIndex}
          onClick={() => onSelect(index)}
        >
          <ColorDot colorIndex={index} isSelected={index === colorIndex} />
        </Swatch>
      ))}
    </div>
  );
}
StackColorPalette.displayName = 'StackColorPalette';

export interface CustomStackColorSwatchesProps {
  /**
   * Compared with `customColorIndex` alone. Any other value, undefined included, leaves the custom
   * colour unselected, though it is still offered.
   */
  colorIndex: number | undefined;
  /**
   * Checked before use: an empty or invalid text counts as having no custom colour.
   */
  customHexColor: string | undefined;
  menuKey: string;
  /** Gets "" when the user wants to choose another colour. */
  onSelect: (color: string) => void;
  /**
   * Applies to the plus alone; the edit icon is small in any case.
   */
  iconSize?: 'small' | 'medium';
  className?: string;
}

/** The colour that is a stack's own, and what changes it, inside a menu. */
export function CustomStackColorSwatches({
  colorIndex,
  customHexColor,
  menuKey,
  onSelect,
  iconSize = 'medium',
  className,
}: CustomStackColorSwatchesProps) {
  const { t } = useTranslation();
  // Decides the whole row. With a valid colour there is a swatch for it, followed by the edit
  // icon; without one only the plus is left.
  const color = customHexColor && isValidHexColor(customHexColor) ? customHexColor : undefined;
  const isSelected = colorIndex === customColorIndex;
  // Both swatches have this name, so a lookup by name can find two items.
  const label = t('custom_stack_color');
  return (
    <div className={joinClasses(styles.swatches, className)}>
      {color && (
        <Swatch
          id={color}
          label={label}
          isSelected={isSelected}
          value={`${menuKey}|${color}`}
          onClick={() => onSelect(color)}
        >
          <ColorDot colorIndex={customColorIndex} customColor={color} isSelected={isSelected} />
        </Swatch>
      )}
      <Swatch
        id="addCustomColorButton"
        label={label}
        value={`${menuKey}|`}
        isSelected={false}
        onClick={() => onSelect('')}
      >
        <span className={joinClasses(styles.dot, styles.emptyDot)}>
          {color ? <UIIcon src={Edit} size="small" /> : <UIIcon src={Plus} size={iconSize} />}
        </span>
      </Swatch>
    </div>
  );
}
CustomStackColorSwatches.displayName = 'CustomStackColorSwatches';

interface SwatchProps {
  id?: string;
  label: string;
  /**
   * What the menu reports, such as "COLOR|3" or "COLOR|#12ab34". Nothing follows the bar when
   * another colour is to be chosen.
   */
  value: string;
  isSelected: boolean;
  onClick: () => void;
  children: ReactNode;
}

/**
 * The item shows no text, so the label serves both as its accessible name and as its title. The
 * id, value and click handler pass through to the menu item.
 */
function Swatch({ label, isSelected, children, ...others }: SwatchProps) {
  return (
    <Menu.SelectItem
      {...others}
      aria-label={label}
      title={label}
      selected={isSelected}
      preferComposition
      className={styles.swatch}
    >
      {children}
    </Menu.SelectItem>
  );
}

interface ColorDotProps {
  colorIndex: number;
  /**
   * Has an effect only when `colorIndex` is `customColorIndex`.
   */
  customColor?: string;
  isSelected: boolean;
}

function ColorDot({ colorIndex, customColor, isSelected }: ColorDotProps) {
  const { mode } = useTheme();
  // Set as overrides on the dot itself, so the tokens in `styles.dot` resolve to this stack's
  // colours in the current mode and the menu around it keeps its own.
  const overrides = stackColorTheme(colorIndex, customColor).primary;
  return (
    <span className={styles.dot} style={themeOverrideVars({ overrides, mode })}>
      {isSelected && <UIIcon src={Check} size="small" />}
    </span>
  );
}
