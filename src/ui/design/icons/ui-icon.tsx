import { type SVGProps, useContext } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import type { Glyph } from './glyph.tsx';
import { IconOverridesContext } from './icon-overrides.ts';
import { type IconSize, iconPixelSize } from './icon-size.ts';

export interface UIIconProps extends Omit<SVGProps<SVGSVGElement>, 'src'> {
  /** The drawing. */
  src: Glyph;
  /** 16, 24 or 32 pixels. The control around the icon has the last word. */
  size?: IconSize;
  /** Takes less room than its box, so that its ink lines up with the text beside it. */
  isOpticallyAligned?: boolean;
}

/** An icon of the interface. Without a label it is decoration and assistive technology skips it. */
export function UIIcon({
  src: Image,
  size: ownSize = 'medium',
  isOpticallyAligned: ownAlignment = false,
  height,
  width,
  className,
  style,
  ...others
}: UIIconProps) {
  const { UIIconOverrides: overrides } = useContext(IconOverridesContext);
  const size = normalizeSize(overrides?.size ?? ownSize);
  const isAligned = overrides?.isOpticallyAligned ?? ownAlignment;
  const pixels = iconPixelSize(size, height ?? width ?? overrides?.pixels);
  const isLabelled = Boolean(others['aria-label'] || others['aria-labelledby']);
  const classNames = joinClasses(
    'tvm-UIIcon',
    size === 'small' && 'tvm-UIIcon--small',
    size === 'medium' && 'tvm-UIIcon--standard',
    isAligned && 'tvm-UIIcon--is-optically-aligned',
    className,
  );
  const image = {
    width: pixels,
    height: pixels,
    role: isLabelled ? 'img' : 'presentation',
    focusable: 'false',
    ...others,
  } as const;

  if (!isAligned) return <Image {...image} className={classNames} style={style} />;
  const margin = Math.floor(pixels / -4) + 2;
  return (
    <span className={classNames} style={{ display: 'inline-flex', lineHeight: 0 }}>
      <Image {...image} style={{ marginLeft: margin, marginRight: margin, ...style }} />
    </span>
  );
}
UIIcon.displayName = 'UIIcon';

function normalizeSize(size: IconSize): 'small' | 'medium' | 'large' {
  if (size === 12) return 'small';
  return size === 'standard' || size === 20 ? 'medium' : size;
}
