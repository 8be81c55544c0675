import { type ComponentPropsWithRef, type ReactNode, useState } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { favicon } from './favicon.css.ts';

export interface FaviconProps extends Omit<ComponentPropsWithRef<'img'>, 'src' | 'children'> {
  /** The address of the icon; empty where there is none. */
  src: string | undefined;
  /** Pixels that it is drawn at. */
  size?: number;
  /**
   * Pixels that the image has to have itself. Sites without an icon often answer with a single
   * pixel or a tiny globe, which would be drawn as a smear.
   */
  minWidth?: number;
  minHeight?: number;
  /** Stands in while there is no image that can be shown. */
  fallback?: ReactNode;
}

/** The icon of a link. */
export function Favicon({
  src,
  size = 16,
  minWidth = 0,
  minHeight = 0,
  fallback = null,
  alt = '',
  onLoad,
  onError,
  className,
  style,
  ...others
}: FaviconProps) {
  const [outcome, setOutcome] = useState<{ src: string; isShown: boolean }>();
  const isKnown = outcome?.src === src;
  if (!src || (isKnown && !outcome?.isShown)) return fallback;
  return (
    <>
      {!isKnown && fallback}
      <img
        draggable={false}
        {...others}
        src={src}
        alt={alt}
        width={size}
        height={size}
        // What it will show is not known before it is there.
        hidden={!isKnown}
        className={joinClasses('tvm-Favicon', favicon, className)}
        style={{ width: size, height: size, ...style }}
        onLoad={(event) => {
          const { naturalWidth, naturalHeight } = event.currentTarget;
          setOutcome({ src, isShown: naturalWidth >= minWidth && naturalHeight >= minHeight });
          onLoad?.(event);
        }}
        onError={(event) => {
          setOutcome({ src, isShown: false });
          onError?.(event);
        }}
      />
    </>
  );
}
Favicon.displayName = 'Favicon';
