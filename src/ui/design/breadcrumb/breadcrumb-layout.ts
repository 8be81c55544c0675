/** A link as it counts for the layout. */
export interface MeasuredSegment {
  /** Whole pixels; 0 until measured. */
  width: number;
}

/** Both lists in the order of the path. */
export interface BreadcrumbLayout<Segment> {
  inline: readonly Segment[];
  overflow: readonly Segment[];
}

export interface WidthLayoutOptions {
  /** Pixels of the whole line. */
  availableWidth: number;
  /** Pixels of a divider, and of the button that opens the menu of hidden links. */
  dividerWidth: number;
  overflowButtonWidth: number;
  hasTrailingDivider: boolean;
  /** The root is hidden like any other link, and so the first. */
  isRootOverflow: boolean;
  /** Root and current place stay, however narrow the line is. */
  alwaysShowRoot: boolean;
}

/** More links than this are hard to take in, even where there is room. */
const maxInlineSegments = 5;

/** Shows as many links as the line has room for; the current place comes first, then the root. */
export function layoutByWidth<Segment extends MeasuredSegment>(
  segments: readonly Segment[],
  options: WidthLayoutOptions,
): BreadcrumbLayout<Segment> {
  const { availableWidth, dividerWidth, overflowButtonWidth, isRootOverflow } = options;
  if (segments.every(({ width }) => width === 0)) return { inline: segments, overflow: [] };

  const inline = [...segments];
  const overflow: Segment[] = [];
  if (inline.length > maxInlineSegments) {
    const first = isRootOverflow ? 0 : 1;
    overflow.push(...inline.splice(first, inline.length - maxInlineSegments));
  }

  const minInline = options.alwaysShowRoot && !isRootOverflow ? 2 : 1;
  for (;;) {
    const room = availableWidth - lineWidth(inline, overflow.length > 0, options);
    if (room < 0) {
      if (inline.length <= minInline) break;
      const index = inline.length === 2 || isRootOverflow ? 0 : 1;
      const removed = inline.splice(index, 1);
      if (index === 0 && !isRootOverflow) overflow.unshift(...removed);
      else overflow.push(...removed);
      continue;
    }

    // What fits exactly has room, here and above, or a link would come and go for ever.
    const bringsRoot = inline.length === 1 && !isRootOverflow;
    const candidate = bringsRoot ? overflow[0] : overflow.at(-1);
    if (!candidate || inline.length >= maxInlineSegments) break;
    // With the last hidden link the button goes as well.
    const isLast = overflow.length === 1;
    const needed = candidate.width + (isLast ? -overflowButtonWidth : dividerWidth);
    if (needed > room) break;
    if (bringsRoot) overflow.shift();
    else overflow.pop();
    inline.splice(inline.length === 1 || isRootOverflow ? 0 : 1, 0, candidate);
  }
  return { inline, overflow };
}

/** Shows that many links: the current place, the root, then those nearest to the current place. */
export function layoutByCount<Segment>(
  segments: readonly Segment[],
  { count, isRootOverflow }: { count: number; isRootOverflow: boolean },
): BreadcrumbLayout<Segment> {
  if (segments.length <= count) return { inline: segments, overflow: [] };
  const hasRoot = !isRootOverflow && count > 1;
  const start = hasRoot ? 1 : 0;
  const end = segments.length - count + start;
  return {
    inline: [...segments.slice(0, start), ...segments.slice(end)],
    overflow: segments.slice(start, end),
  };
}

function lineWidth(
  inline: readonly MeasuredSegment[],
  hasOverflow: boolean,
  { dividerWidth, overflowButtonWidth, hasTrailingDivider }: WidthLayoutOptions,
): number {
  const dividers = inline.length - 1 + (hasOverflow ? 1 : 0) + (hasTrailingDivider ? 1 : 0);
  const links = inline.reduce((sum, { width }) => sum + width, 0);
  return links + dividers * dividerWidth + (hasOverflow ? overflowButtonWidth : 0);
}
