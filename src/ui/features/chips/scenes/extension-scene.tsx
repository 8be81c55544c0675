/*
 * Plays a looping picture of a page with a panel opening beside it, from a description built once
 * at module load. The accent square travels from frame 6 to 34, the panel follows at 46, and its
 * two lines at 56 and 60. They stand before the panel in the list, since earlier shapes cover
 * later ones.
 */
import { VectorAnimation } from '#ui/shell/vector-animation.tsx';
import { accent, line, movingShapes, paper } from './moving-shapes.ts';
import * as styles from './scenes.css.ts';

/** The extension takes its place in the bar of a browser, and opens beside the page. */
const document = Promise.resolve(
  movingShapes(120, [
    {
      width: 12,
      height: 12,
      radius: 4,
      color: accent,
      steps: [
        [6, 0, 14],
        [34, 72, -36],
      ],
    },
    { width: 32, height: 4, color: paper, steps: [[60, 56, 8]] },
    { width: 40, height: 4, color: paper, steps: [[56, 60, -4]] },
    { width: 56, height: 60, radius: 6, color: accent, steps: [[46, 60, 10]] },
    { width: 110, height: 4, color: line, steps: [[0, -32, 14]] },
    { width: 96, height: 4, color: line, steps: [[0, -39, 2]] },
    { width: 70, height: 8, color: line, steps: [[0, -52, -12]] },
    { width: 110, height: 12, radius: 6, color: line, steps: [[0, -20, -36]] },
    { width: 190, height: 104, radius: 10, color: paper, steps: [[0, 0, 0]] },
  ]),
);

export function ExtensionScene() {
  return <VectorAnimation rawDataPromise={document} autoplay loop className={styles.animation} />;
}
