import { stackColors } from '#ui/design/stack-sign/stack-colors.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import * as styles from './empty-drawing.css.ts';

/** Degrees, pixels from the middle, and the number of the colour; the last one lies on top. */
const sheets = [
  [-12, -46, 8],
  [10, 46, 2],
  [0, 0, 3],
] as const;

/** Three sheets of a stack. */
export function EmptyDrawing() {
  return (
    <div aria-hidden="true" className={styles.drawing}>
      {sheets.map(([angle, offset, color]) => {
        const { bright, dark } = stackColors(color);
        return (
          <div
            key={angle}
            className={styles.sheet}
            style={inlineVars({
              [styles.angle]: `${angle}deg`,
              [styles.offset]: `${offset}px`,
              [styles.color]: `light-dark(${bright.tile}, ${dark.tile})`,
            })}
          />
        );
      })}
    </div>
  );
}
