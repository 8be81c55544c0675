/*
 * Renders the two texts of a tile, the label and the quieter line below it. The label takes its
 * size and weight from the context that the surrounding layout provides, and is clamped to a
 * number of lines through a CSS variable. One ref on the clamped element serves both the cut-off
 * check and the tooltip.
 */
import { type ComponentPropsWithoutRef, useContext, useRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useIsCutOff } from '../element/use-is-cut-off.ts';
import { Text, type TextProps } from '../text/text.tsx';
import { inlineVars } from '../tokens/map-style-props.ts';
import { TooltipControl } from '../tooltip/tooltip-control.tsx';
import * as styles from './action-tile.css.ts';
import { ActionTileContext } from './action-tile-context.ts';

export interface ActionLabelProps extends ComponentPropsWithoutRef<'span'> {
  /** More are cut off. */
  maxLines?: number;
  /**
   * Told the first result, even when it is false, and after that only changes.
   */
  onTruncateChange?: (isTruncated: boolean) => void;
  /** Shows the whole label in a tooltip. */
  showTooltip?: boolean;
  verticallyCenter?: boolean;
}

/** What an `ActionTile` does. */
export function ActionLabel({
  maxLines = 1,
  onTruncateChange,
  showTooltip = false,
  verticallyCenter = false,
  className,
  children,
  ...others
}: ActionLabelProps) {
  const { size, hasSubText } = useContext(ActionTileContext);
  const textRef = useRef<HTMLSpanElement>(null);
  // Undefined equals neither result, so the first one gets through. A ref keeps it without causing
  // another render.
  const lastReport = useRef<boolean>(undefined);
  useIsCutOff(textRef, (isCutOff) => {
    if (lastReport.current === isCutOff) return;
    lastReport.current = isCutOff;
    onTruncateChange?.(isCutOff);
  });
  // The caller's attributes go to the outer frame. The ref sits on the inner span, since that is
  // where the text is clamped.
  return (
    <span
      {...others}
      className={joinClasses(
        'tvm-ActionTile-label',
        styles.labelFrame,
        verticallyCenter && styles.centeredFrame,
        className,
      )}
    >
      <span
        ref={textRef}
        className={styles.actionLabel({ size, isStrong: hasSubText })}
        style={inlineVars({ [styles.lineCount]: maxLines })}
      >
        {children}
      </span>
      <TooltipControl triggerRef={textRef} open={showTooltip} placement="top" isPortaled auto>
        {children}
      </TooltipControl>
    </span>
  );
}
ActionLabel.displayName = 'ActionTileLayout.ActionLabel';

/** A quieter line below the label. */
export function ActionSubText(props: TextProps) {
  // The props come last, so a caller can override these defaults.
  return <Text variant="label" size="small" color="subtle" _withoutWrap {...props} />;
}
ActionSubText.displayName = 'ActionTileLayout.SubText';
