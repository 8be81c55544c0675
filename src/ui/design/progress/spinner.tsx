import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useInverseClass } from '../theme/use-inverse-class.ts';
import * as styles from './spinner.css.ts';

export interface SpinnerProps extends ComponentPropsWithRef<'div'> {
  /** What assistive technology says, in the user's language. */
  'aria-valuetext'?: string;
  /** 16, 20, 32, 48 and 64 pixels. */
  size?: 'xsmall' | 'small' | 'medium' | 'large' | 'xlarge';
  withTrack?: boolean;
  /** In the colour of the text around it. */
  monochromatic?: boolean;
  /** For painted surfaces. */
  hasOpaqueTrack?: boolean;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
}

/** Something is on its way, for an unknown time. */
export function Spinner({
  'aria-valuetext': valueText,
  size = 'medium',
  withTrack = true,
  monochromatic = false,
  hasOpaqueTrack = false,
  inverse = false,
  className,
  ...others
}: SpinnerProps) {
  return (
    <div
      role="progressbar"
      aria-label={valueText}
      aria-valuetext={valueText}
      {...others}
      className={joinClasses(
        'tvm-Spinner',
        className,
        styles.spinner({ hasOpaqueTrack, size }),
        `tvm-Spinner--${size}`,
        useInverseClass(inverse),
        monochromatic && 'tvm-Spinner--monochromatic',
        hasOpaqueTrack && 'tvm-Spinner--hasOpaqueTrack',
      )}
    >
      <div className={joinClasses('tvm-Spinner-content', styles.content({ size }))}>
        {withTrack && <div className={styles.track} />}
        {(['one', 'two'] as const).map((location) => (
          <div
            key={location}
            className={joinClasses(
              'tvm-Spinner-dot',
              `tvm-Spinner-dot--${location}`,
              styles.dot({ location, monochromatic }),
            )}
          />
        ))}
      </div>
    </div>
  );
}
Spinner.displayName = 'Spinner';
