import type { LucideIcon } from 'lucide-react';
import type { ComponentType, SVGProps } from 'react';

/** One vector image. It takes the colour of the text around it and every property of an image. */
export type Glyph = ComponentType<SVGProps<SVGSVGElement>>;

/** A glyph in our line: 1.5 px at every size. */
export function createGlyph(Icon: LucideIcon): Glyph {
  function LineGlyph({ ref, ...props }: SVGProps<SVGSVGElement>) {
    return <Icon strokeWidth={1.5} nonScalingStroke {...props} ref={ref} />;
  }
  LineGlyph.displayName = Icon.displayName;
  return LineGlyph;
}
