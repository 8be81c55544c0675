import type { SVGProps } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { Glyph } from './glyph.tsx';

export interface PictogramIconProps extends Omit<SVGProps<SVGSVGElement>, 'src'> {
  /** The drawing, on a grid of 64 units. */
  src: Glyph;
}

/** A picture of 64 pixels for empty states and confirmations. */
export function PictogramIcon({ src: Image, className, ...others }: PictogramIconProps) {
  const isLabelled = Boolean(others['aria-label'] || others['aria-labelledby']);
  return (
    <Image
      width={64}
      height={64}
      role={isLabelled ? 'img' : 'presentation'}
      focusable="false"
      {...others}
      className={joinClasses('tvm-PictogramIcon', className)}
    />
  );
}
PictogramIcon.displayName = 'PictogramIcon';
