/*
 * Picks and renders what stands before a banner's message. The variant decides which of two
 * helpers is asked, and each prefers an element from the caller, then falls back to the glyph of
 * the type. Both helpers return null when nothing is to be shown, and then the wrapper with its
 * margin is left out too.
 */
import { isValidElement, type ReactElement, type ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { shouldRenderHumanReadableAttributes } from '../element/readable-attributes.ts';
import { PictogramIcon } from '../icons/pictogram-icon.tsx';
import { UIIcon } from '../icons/ui-icon.tsx';
import * as styles from './banner.css.ts';
import { bannerGlyphs, bannerPictograms } from './banner-glyphs.tsx';

export type BannerType = 'neutral' | 'attention' | 'success' | 'warning' | 'alert';
export type BannerVariant = 'basic' | 'rich';

export interface BannerIconProps {
  variant: BannerVariant;
  type: BannerType;
  /** Of a basic banner: the icon of its type, none, or this `UIIcon`. */
  withLeftIcon?: boolean | ReactElement;
  /** Of a rich banner: this `PictogramIcon`, or none; that of its type when absent. */
  withLeftPictogram?: ReactElement | null | undefined;
}

/** What stands before the message of a banner. */
export function BannerIcon(props: BannerIconProps) {
  const icon = props.variant === 'rich' ? pictogramOf(props) : iconOf(props);
  if (!icon) return null;
  return (
    <span
      className={joinClasses(
        shouldRenderHumanReadableAttributes() && 'tvm-Banner-icon',
        styles.icon({ variant: props.variant }),
      )}
    >
      {icon}
    </span>
  );
}
BannerIcon.displayName = 'BannerIcon';

/**
 * An absent `withLeftIcon` becomes true and leads to the icon of the type. Anything that isn't a
 * boolean is returned as given, even after a complaint.
 */
function iconOf({ type, withLeftIcon = true }: BannerIconProps): ReactNode {
  if (typeof withLeftIcon !== 'boolean') {
    expectComponent(withLeftIcon, UIIcon, '`<UIIcon />` in the `withLeftIcon` prop.');
    return withLeftIcon;
  }
  // `bannerGlyphs` has no neutral entry, so this check must come before the lookup below.
  if (!withLeftIcon || type === 'neutral') return null;
  return <UIIcon src={bannerGlyphs[type]} size="medium" />;
}

function pictogramOf({ type, withLeftPictogram }: BannerIconProps): ReactNode {
  if (withLeftPictogram) {
    expectComponent(
      withLeftPictogram,
      PictogramIcon,
      '`<PictogramIcon />` in the `withLeftPictogram` prop.',
    );
    return withLeftPictogram;
  }
  // Null means no picture, while undefined goes on to the picture of the type.
  if (withLeftPictogram === null || type === 'neutral') return null;
  return <PictogramIcon src={bannerPictograms[type]} />;
}

/**
 * Compares the component by identity, so a wrapper around `UIIcon` is reported as well. It only
 * logs and never throws, so the caller still renders the element.
 */
function expectComponent(element: ReactElement, component: unknown, expected: string): void {
  if (isValidElement(element) && element.type === component) return;
  console.error('tvm-components:', `The Banner component only accepts ${expected}`);
}
