/*
 * Draws a photo if there is one that loads, and otherwise initials, a count or the guest figure.
 * Settings of a surrounding control are merged in first, then photo, palette and shape are
 * settled, and the markup follows from these. With an alt the wrapper carries the name and the
 * content is hidden from screen readers; without one the content has to serve as the name. A photo
 * that fails reports back to usePhoto, which brings up the text in the next render.
 */
import {
  type CSSProperties,
  type HTMLAttributes,
  type ReactNode,
  type Ref,
  useContext,
  useState,
} from 'react';
import { StylelessButton } from '../button/styleless-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { visuallyHidden } from '../element/visually-hidden.css.ts';
import { textOfNode } from '../text/text-of-node.ts';
import * as styles from './avatar.css.ts';
import { AvatarOverridesContext, type AvatarSize } from './avatar-overrides.ts';
import { type AvatarPalette, paletteOfColor, pickAvatarPalette } from './avatar-palette.ts';
import { useAvatarShape } from './avatar-shape.tsx';
import { GuestFigure } from './guest-figure.tsx';

export interface AvatarProps extends Omit<HTMLAttributes<HTMLElement>, 'children'> {
  /**
   * The intersection lets one ref fit either wrapper, span or button.
   */
  ref?: Ref<HTMLElement & HTMLButtonElement> | undefined;
  /** Initials, or a number of people; shown where there is no photo. */
  children?: ReactNode;
  src?: string | undefined;
  srcSet?: string | undefined;
  /** The accessible name. */
  alt?: string | undefined;
  /** 16, 24, 32 and 40 pixels, and a ring of 1 pixel around. */
  size?: AvatarSize;
  isInactive?: boolean;
  hasNoOutline?: boolean;
  /** Makes it a button. */
  isInteractive?: boolean;
  /** Somebody without an account: a figure, never a photo. */
  isGuest?: boolean;
  /** By default the palette of the text. */
  colorPalette?: AvatarPalette | undefined;
  /** One colour to make a palette of. */
  backgroundColor?: string | undefined;
  /** Puts the palette's background behind a photo with transparent parts. */
  hasImageBackgroundColor?: boolean;
  /** Shows a state for good. */
  _pseudoClass?: 'hover' | 'active' | 'focus';
}

/** A person, or a number of them, as a round tile. */
export function Avatar({
  children,
  src,
  srcSet,
  'aria-label': ariaLabel,
  alt = ariaLabel,
  isInteractive = false,
  isGuest = false,
  colorPalette,
  backgroundColor,
  hasImageBackgroundColor = false,
  _pseudoClass: pseudoClass,
  className,
  style,
  ...own
}: AvatarProps) {
  const overrides = useContext(AvatarOverridesContext);
  // The overrides are spread last and win: an avatar of size 'large' in a control that says
  // 'small' becomes small. The defaults apply only after both.
  const {
    size = 'medium',
    isInactive = false,
    hasNoOutline = false,
    ...others
  } = {
    ...own,
    ...overrides,
  };
  const photo = usePhoto(src, srcSet);
  const hasPhoto = photo.isAvailable && !isGuest;
  // Picked once when the avatar mounts, so that a guest keeps the same colours over later renders.
  // It runs for everybody, since a hook can't depend on a condition.
  const [guestPalette] = useState(() => pickAvatarPalette());
  const { clipPathUrl, definition } = useAvatarShape();

  // Initials are a picture then: read aloud, they would only disturb the name.
  const isNamed = alt !== undefined;
  // A 0 is treated as a person's text and keeps its palette; 12 gets the neutral look, and the
  // string '12' doesn't.
  const isNumber = typeof children === 'number' && children !== 0;
  const palette = choosePalette();
  // Inline colours would beat the style variants for counts and inactive people, so these get
  // none.
  const colors = isNumber || isInactive ? undefined : palette;
  const textLook = isNumber ? 'number' : 'person';
  // 'AQ' becomes 'A' in the smallest tile. Numbers and elements are passed through whole.
  const text = size === 'xsmall' && typeof children === 'string' ? firstLetter(children) : children;

  // A single colour goes before a palette, and both before the guest's. The text is taken from the
  // uncut children, so that a person has the same colours at xsmall as at large.
  function choosePalette(): AvatarPalette {
    if (backgroundColor) return paletteOfColor(backgroundColor);
    if (colorPalette) return colorPalette;
    return isGuest ? guestPalette : pickAvatarPalette(textOfNode(children));
  }

  const Wrapper = isInteractive ? StylelessButton : 'span';
  // The shape comes after the caller's style, which therefore can't replace it. Styles further in
  // read it as an inherited custom property.
  const wrapperStyle: CSSProperties & Record<string, unknown> = {
    ...style,
    ...(clipPathUrl && { [styles.clipPathProperty]: clipPathUrl }),
  };

  // An empty alt counts as a name too: the content is hidden, but neither role nor label is set,
  // so the avatar is mere decoration. The other props follow the role, so a caller can pass a
  // different one.
  return (
    <Wrapper
      {...(alt && !isInteractive && { role: 'img' })}
      aria-label={alt || undefined}
      {...others}
      className={joinClasses(
        styles.wrapper,
        styles.focusable,
        isInteractive && styles.interactive,
        pseudoClass && styles.pseudoState[pseudoClass],
        className,
      )}
      style={wrapperStyle}
    >
      <span
        className={joinClasses(
          'tvm-Avatar',
          `tvm-Avatar--${size}`,
          hasNoOutline && 'tvm-Avatar--hasNoOutline',
          hasPhoto && 'tvm-Avatar--withImage',
          isGuest && 'tvm-Avatar--isGuest',
          isInactive && 'tvm-Avatar--isInactive',
          Boolean(clipPathUrl) && 'tvm-Avatar--modern',
          styles.avatar({ size, hasNoOutline }),
        )}
        style={colors && { color: colors.foreground }}
      >
        <span aria-hidden={isNamed || undefined} className={styles.shape}>
          {hasPhoto ? (
            <img
              src={src}
              srcSet={srcSet}
              alt=""
              draggable={false}
              onError={photo.reportFailure}
              className={joinClasses(
                'tvm-Avatar-image',
                isInactive && 'tvm-Avatar-image--isInactive',
                Boolean(clipPathUrl) && 'tvm-Avatar-image--modern',
                styles.image({ isInactive }),
              )}
              style={hasImageBackgroundColor ? { background: colors?.background } : undefined}
            />
          ) : (
            <span
              className={joinClasses(
                'tvm-Avatar-text',
                `tvm-Avatar-text--size-${size}`,
                isInactive && 'tvm-Avatar-text--isInactive',
                isNumber && 'tvm-Avatar-text--isNumber',
                Boolean(clipPathUrl) && 'tvm-Avatar-text--modern',
                styles.text({ look: isInactive ? 'inactive' : textLook }),
              )}
              style={colors && { background: colors.background, color: colors.foreground }}
              data-initials={isNamed && !isGuest ? textOfNode(text) : undefined}
            >
              {isGuest && (
                <GuestFigure className={joinClasses('tvm-Avatar-image--isGuest', styles.guest)} />
              )}
              {!isGuest && !isNamed && text}
            </span>
          )}
        </span>
        {hasPhoto && !isNamed && children !== undefined && (
          // The only name that there is.
          <span className={visuallyHidden}>{children}</span>
        )}
      </span>
      {definition}
    </Wrapper>
  );
}
Avatar.displayName = 'Avatar';

/** Whether there is a photo to show. One that fails to load is tried again once it changes. */
function usePhoto(src = '', srcSet = '') {
  // A change of either part makes it another photo. With neither, only the space between them is
  // left, which isAvailable checks for.
  const photo = `${src} ${srcSet}`;
  const [failedPhoto, setFailedPhoto] = useState<string>();
  // Setting state while rendering makes React render again at once, before children see the old
  // value. The condition keeps this from looping, as the failed photo is undefined afterwards.
  if (failedPhoto !== undefined && failedPhoto !== photo) setFailedPhoto(undefined);
  return {
    isAvailable: photo !== ' ' && photo !== failedPhoto,
    reportFailure: () => setFailedPhoto(photo),
  };
}

/**
 * Spreading goes by code points, so a character of two UTF-16 units isn't cut in half. An empty
 * text gives an empty one.
 */
function firstLetter(text: string): string {
  return [...text][0] ?? '';
}
