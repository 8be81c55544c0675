/*
 * Plays a looping picture made of boxes, described once when the module loads and given to the
 * player as a resolved promise. The first box lies on top, so the dark ground comes last. At 30
 * frames a second the 120 frames take four seconds; the accent square comes in at frame 6 and
 * lands at frame 36.
 */
import { VectorAnimation } from '#ui/shell/vector-animation.tsx';
import { accent, ink, line, movingShapes, paper } from './moving-shapes.ts';
import * as styles from './scenes.css.ts';

/** The application lands among the others of a desktop, and opens over them. */
const document = Promise.resolve(
  movingShapes(120, [
    { width: 60, height: 4, color: line, steps: [[62, -14, 2]] },
    { width: 84, height: 4, color: line, steps: [[58, -2, -8]] },
    { width: 8, height: 8, radius: 4, color: accent, steps: [[54, -44, -20]] },
    { width: 110, height: 44, radius: 8, color: paper, steps: [[48, 0, -10]] },
    {
      width: 14,
      height: 14,
      radius: 4,
      color: accent,
      steps: [
        [6, 0, -42],
        [36, 0, 36],
      ],
    },
    { width: 14, height: 14, radius: 4, color: line, steps: [[0, -20, 36]] },
    { width: 14, height: 14, radius: 4, color: line, steps: [[0, 20, 36]] },
    { width: 72, height: 20, radius: 7, color: paper, steps: [[0, 0, 36]] },
    { width: 176, height: 104, radius: 10, color: ink, steps: [[0, 0, 0]] },
  ]),
);

/**
 * The promise stays the same in every render, so the player isn't given new data.
 */
export function DownloadDesktopAnimation() {
  return <VectorAnimation rawDataPromise={document} autoplay loop className={styles.animation} />;
}
