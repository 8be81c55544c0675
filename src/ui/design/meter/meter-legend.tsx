import type { ComponentPropsWithRef, ReactNode } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Split } from '../layout/split.tsx';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './meter.css.ts';
import { legendColor } from './meter-colors.ts';

export interface MeterSwatchProps extends Omit<ComponentPropsWithRef<'span'>, 'color'> {
  color: string;
}

/** A small square of a bar's colour. */
export function MeterSwatch({ color, className, style, ...others }: MeterSwatchProps) {
  return (
    <span
      {...others}
      className={joinClasses(styles.swatch, className)}
      style={{ ...inlineVars({ [styles.swatchColor]: color }), ...style }}
    />
  );
}
MeterSwatch.displayName = 'Meter.Swatch';

export interface MeterLegendItemProps {
  label: ReactNode;
  color: string;
}

/** A colour and what it stands for. */
export function MeterLegendItem({ label, color }: MeterLegendItemProps) {
  return (
    <Split gap="Micro XSmall" alignY="center" className={styles.legendItem}>
      <Split.Item className={styles.legendSwatch}>
        <MeterSwatch color={color} />
      </Split.Item>
      <Split.Item>{label}</Split.Item>
    </Split>
  );
}
MeterLegendItem.displayName = 'Meter.LegendItem';

export interface MeterLegendProps extends ComponentPropsWithRef<'div'> {
  /** Entries without a colour take one by their position. */
  data: readonly { label: string; color?: string | undefined }[];
}

/** The key to the bars of a track. For the eye only: the bars have names. */
export function MeterLegend({ data, className, ...others }: MeterLegendProps) {
  return (
    <div aria-hidden="true" {...others} className={joinClasses(styles.legend, className)}>
      {data.map(({ label, color }, position) => (
        <MeterLegendItem key={label} label={label} color={color ?? legendColor(position).base} />
      ))}
    </div>
  );
}
MeterLegend.displayName = 'Meter.Legend';
