/*
 * Draws the chevron in a span, passing its whole argument to the icon recipe, so the names of the
 * properties have to match the recipe's variants.
 */
import { joinClasses } from '../element/join-classes.ts';
import { ChevronDown } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import * as styles from './select.css.ts';

/** The chevron that tells a select from a text. */
export function SelectIcon(look: {
  hasPlaceholder: boolean;
  isInvalid: boolean;
  isNative: boolean;
}) {
  return (
    <span className={joinClasses('tvm-Select-icon', styles.icon(look))}>
      <UIIcon src={ChevronDown} size="small" isOpticallyAligned />
    </span>
  );
}
