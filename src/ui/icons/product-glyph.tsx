import type { SVGProps } from 'react';

export interface ProductGlyphProps extends SVGProps<SVGSVGElement> {
  /** Pixels. */
  size: number;
}

/** The product's sign: two sheets that meet, drawn in the colour of the text around it. */
export function ProductGlyph({ size, ...others }: ProductGlyphProps) {
  return (
    <svg
      viewBox="0 0 64 64"
      width={size}
      height={size}
      focusable="false"
      aria-hidden="true"
      fill="currentColor"
      {...others}
    >
      <path d="M8 14h14l12 27-7 13z" />
      <path d="M56 14H42L30 41l7 13z" opacity=".62" />
      <path d="M25.500 14h13L32 28.500z" opacity=".34" />
      <path d="M27 54h10l-5-9.500z" opacity=".8" />
    </svg>
  );
}
