import type { LucideIcon } from 'lucide-react';
import type { ComponentType, SVGProps } from 'react';

/** One vector image. It takes the colour of the text around it and every property of an image. */
export type Glyph = ComponentType<SVGProps<SVGSVGElement>>;

/**
 * A glyph in our line: 1.5 px, and more where it stands large, so that all look equally heavy. At
 * 24 px it keeps 2 px of room around it, or it would outweigh the 13 px text of a control.
 */
// Whoever imports one glyph of a module doesn't load the others:
/* @__NO_SIDE_EFFECTS__ */
export function createGlyph(Icon: LucideIcon): Glyph {
  function LineGlyph({ ref, style, ...props }: SVGProps<SVGSVGElement>) {
    const room =
      props.width === 24 ? ({ boxSizing: 'border-box', padding: 2 } as const) : undefined;
    return (
      <Icon
        strokeWidth={strokeOf(Number(props.width))}
        nonScalingStroke
        {...props}
        style={{ ...room, ...style }}
        ref={ref}
      />
    );
  }
  LineGlyph.displayName = Icon.displayName;
  return LineGlyph;
}

/** Pixels, for a glyph of so many. */
function strokeOf(size: number): number {
  return size > 24 ? Math.min(size / 16, 3) : 1.5;
}
