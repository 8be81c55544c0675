/*
 * Shows how far a value between 0 and 100 has come, with an optional text on one of four sides.
 * `Meter` limits the value, announces it on its outer element and leaves the drawing to a single
 * `MeterBar` inside a track. The parts are also attached to `Meter` as properties, so that a
 * caller can put several bars on one track and explain them in a legend.
 */
import type { ComponentPropsWithRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { designTokens } from '../tokens/design-tokens.ts';
import * as styles from './meter.css.ts';
import { MeterBar } from './meter-bar.tsx';
import type { BarColor } from './meter-colors.ts';
import { MeterLegend, MeterLegendItem, MeterSwatch } from './meter-legend.tsx';

type Placement = 'start' | 'top' | 'bottom' | 'end';

export interface MeterProps extends Omit<ComponentPropsWithRef<'div'>, 'color' | 'children'> {
  /** 0 to 100. */
  value: number;
  /** Instead of the tone's. */
  color?: BarColor;
  tone?: keyof typeof toneColors;
  /** A track of 4, 8 and 16 pixels. */
  size?: 'small' | 'medium' | 'large';
  shouldAnimate?: boolean;
  /** Meters with 1, 2, 3 fill one after another. */
  animationDelayOrder?: number;
  /** A text below the track, or elsewhere. */
  withSubtext?: string | { text: ReactNode; placement: Placement };
}

/**
 * The type of `tone` is derived from these keys, so a new entry here is at once a new tone.
 */
const toneColors = {
  attention: designTokens.Color['Primary Base'],
  warning: designTokens.Color['Warning Base'],
  alert: designTokens.Color['Alert Base'],
};

/** How full something is. Name it with `aria-label`. */
export function Meter({
  value,
  tone = 'attention',
  color = toneColors[tone],
  size = 'small',
  shouldAnimate = true,
  animationDelayOrder = 0,
  withSubtext,
  className,
  ...others
}: MeterProps) {
  // 120 is drawn and announced as 100, and -5 as 0, so `aria-valuenow` can't leave the range given
  // beside it.
  const clampedValue = Math.min(Math.max(value, 0), 100);
  // A plain string, or no text at all, takes the second branch and counts as placed at the bottom.
  // Only the object form can choose another side.
  const { text, placement } =
    typeof withSubtext === 'object'
      ? withSubtext
      : { text: withSubtext, placement: 'bottom' as const };
  const isBeside = placement === 'start' || placement === 'end';
  // The side also decides the order in the markup: "start" and "top" put the text before the
  // track, "end" and "bottom" after it.
  const isFirst = placement === 'start' || placement === 'top';
  // An empty or absent text stays as it is and renders nothing, so no empty line takes up room.
  const subtext = text && (
    <MeterSubtext withStart={text} className={styles.meterSubtext({ isBeside })} />
  );
  // The caller's attributes come first, so they can't replace the role or the announced range,
  // while `className` is joined to the meter's own.
  return (
    // biome-ignore lint/a11y/useSemanticElements: the platform's own can't be styled like this
    <div
      {...others}
      role="meter"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={clampedValue}
      className={joinClasses('tvm-Meter', styles.meter({ placement }), className)}
    >
      {isFirst && subtext}
      <div className={styles.track({ size })}>
        <MeterBar
          value={clampedValue}
          color={color}
          hasTooltip={false}
          shouldAnimate={shouldAnimate}
          animationDelayOrder={animationDelayOrder}
          label=""
          // The meter has said it all.
          role="presentation"
        />
      </div>
      {!isFirst && subtext}
    </div>
  );
}
Meter.displayName = 'Meter';
Meter.Bar = MeterBar;
Meter.Swatch = MeterSwatch;
Meter.Legend = MeterLegend;
Meter.LegendItem = MeterLegendItem;
// This and `MeterTrack` are declared further down. They can be used here because function
// declarations are hoisted; as `const` functions they would throw when the module loads.
Meter.Subtext = MeterSubtext;
Meter.Track = MeterTrack;

export interface MeterSubtextProps extends ComponentPropsWithRef<'div'> {
  withStart?: ReactNode;
  withEnd?: ReactNode;
}

/** A quiet line with a text at each end. */
function MeterSubtext({ withStart, withEnd, className, ...others }: MeterSubtextProps) {
  return (
    <div {...others} className={joinClasses(styles.subtext, className)}>
      {withStart && <div className={styles.subtextPart}>{withStart}</div>}
      {withEnd && <div className={styles.subtextPart}>{withEnd}</div>}
    </div>
  );
}
MeterSubtext.displayName = 'Meter.Subtext';

export interface MeterTrackProps extends ComponentPropsWithRef<'div'> {
  /**
   * Left out, it means "medium" here, while `Meter` itself falls back to "small".
   */
  size?: MeterProps['size'];
}

/** A track for several `Meter.Bar`, to stand above a `Meter.Legend`. */
function MeterTrack({ size = 'medium', className, ...others }: MeterTrackProps) {
  return <div {...others} className={joinClasses(styles.track({ size }), className)} />;
}
MeterTrack.displayName = 'Meter.Track';
