import {
  type ComponentPropsWithoutRef,
  memo,
  type ReactNode,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { textOfNode } from '../text/text-of-node.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import { TooltipControl, type TooltipControlProps } from '../tooltip/tooltip-control.tsx';
import { measureText } from './measure-text.ts';
import * as styles from './truncate.css.ts';
import { truncateMiddle } from './truncate-middle.ts';
import { useAvailableWidth } from './use-available-width.ts';
import { useElementFont } from './use-element-font.ts';

/** The text as it is shown, and whole. */
export interface TruncatedText {
  current: string;
  original: string;
}

export interface TruncateProps extends Omit<ComponentPropsWithoutRef<'div'>, 'children'> {
  /** Only its text is shown; the tooltip shows it as it is. */
  children?: ReactNode;
  /** More than 1: the number of lines before the cut. */
  lines?: number;
  /** Where the ellipsis stands on a single line, from 0 (start) to 1 (end). */
  location?: number;
  maxWidth?: string | number;
  /** Given, they show the whole text in a tooltip. A boolean `open` replaces hovering. */
  tooltipControlProps?: Omit<TooltipControlProps, 'ref' | 'children'>;
  /** Opens the tooltip even when nothing is cut. */
  alwaysShowTooltip?: boolean;
  /** Takes the room that the parent has left over. */
  observeParent?: boolean;
  /** Told whenever the shortened text changes. */
  onBeforeTruncateChange?: (text: TruncatedText) => void;
  onTooltipShown?: (text: TruncatedText) => void;
}

/** A text on one line, or on a few, with an ellipsis where it doesn't fit. */
export function Truncate({
  children,
  lines = 1,
  location = 1,
  maxWidth,
  tooltipControlProps,
  alwaysShowTooltip = false,
  observeParent = false,
  onBeforeTruncateChange,
  onTooltipShown,
  style,
  className,
  ...others
}: TruncateProps) {
  const [element, setElement] = useState<HTMLDivElement | null>(null);
  const textRef = useRef<HTMLDivElement>(null);
  const [isOpen, setIsOpen] = useState(false);
  // Coming in makes two events before the next rendering, and the owner hears of one tooltip.
  const isPointed = useRef(false);

  const isSingleLine = lines <= 1;
  const isTail = location === 1;
  const isMeasured = !isTail || onBeforeTruncateChange !== undefined;
  const font = useElementFont(element, isMeasured);
  const width = useAvailableWidth({
    element,
    observeParent,
    maxWidth,
    isNeeded: isMeasured && font !== '',
  });
  const isHidden = isMeasured && (width <= 0 || font === '');

  const original = useMemo(() => textOfNode(children), [children]);
  const current = useMemo(() => {
    if (!isMeasured || isHidden) return original;
    return truncateMiddle({
      text: original,
      width,
      location: Math.min(Math.max(location, 0), 1),
      measure: (text) => measureText(text, font),
    });
  }, [isMeasured, isHidden, original, width, location, font]);

  const reported = useRef(current);
  useEffect(() => {
    if (current === reported.current) return;
    reported.current = current;
    if (width > 0) onBeforeTruncateChange?.({ current, original });
  });

  function openWhenCut() {
    const text = textRef.current;
    const isCut =
      text !== null &&
      (text.offsetWidth < text.scrollWidth ||
        text.offsetHeight < text.scrollHeight ||
        current !== original);
    if (isPointed.current || !(isCut || alwaysShowTooltip)) return;
    isPointed.current = true;
    onTooltipShown?.({ current, original });
    setIsOpen(true);
  }

  function close() {
    isPointed.current = false;
    setIsOpen(false);
  }

  return (
    <>
      <div
        {...others}
        ref={setElement}
        className={joinClasses('tvm-Truncate', styles.truncate, className)}
        style={{ ...style, maxWidth, ...(isTail ? undefined : { overflow: 'visible' }) }}
      >
        <div
          ref={textRef}
          data-testid="tvmTruncateTooltipTrigger"
          className={joinClasses(
            isSingleLine ? 'tvm-Truncate--singleLine' : 'tvm-Truncate--multipleLine',
            isTail && 'tvm-Truncate--tail',
            isHidden && 'tvm-Truncate--hidden',
            styles.text({
              line: isSingleLine ? 'single' : 'multiple',
              tail: isTail,
              hidden: isHidden,
            }),
          )}
          style={isSingleLine ? undefined : inlineVars({ [styles.lineCount]: lines })}
          onPointerOver={openWhenCut}
          onPointerEnter={openWhenCut}
          onPointerLeave={close}
        >
          <Content text={isSingleLine && isMeasured ? current : original} />
        </div>
      </div>
      {tooltipControlProps && !isHidden && (
        <TooltipControl
          triggerRef={textRef}
          {...tooltipControlProps}
          open={tooltipControlProps.open ?? isOpen}
        >
          {children}
        </TooltipControl>
      )}
    </>
  );
}
Truncate.displayName = 'Truncate';

/** By itself, so that opening the tooltip doesn't draw the text again. */
const Content = memo(function Content({ text }: { text: string }) {
  return text;
});
