/** Frames at 60 a second. */
const LENGTH = 90;

/** The product's sign puts itself together. Written as a document for the animation player. */
export function welcomeDocument(isDark: boolean): object {
  // The player takes colour channels from 0 to 1, not from 0 to 255.
  const ink = isDark ? [0.95, 0.94, 0.93, 1] : [0.13, 0.12, 0.11, 1];
  // Builds one layer whose points lie in a 64 by 64 box. The anchor is the middle of that box, and
  // the scale of 250 % spreads it over 160 of the document's 200 units. So the point [8, 14] comes
  // to rest at 100 + (8 - 32) * 2.5 = 40 across and 55 down.
  const sheet = (points: number[][], fromX: number, opacity: number, delay: number) => ({
    ty: 4,
    ip: 0,
    op: LENGTH,
    st: 0,
    ks: {
      o: fade(opacity, delay),
      p: move(fromX, delay),
      a: { a: 0, k: [32, 32, 0] },
      s: { a: 0, k: [250, 250, 100] },
      r: { a: 0, k: 0 },
    },
    shapes: [
      {
        ty: 'gr',
        it: [
          {
            ty: 'sh',
            ks: {
              a: 0,
              k: { c: true, v: points, i: points.map(() => [0, 0]), o: points.map(() => [0, 0]) },
            },
          },
          { ty: 'fl', c: { a: 0, k: ink }, o: { a: 0, k: 100 } },
          {
            ty: 'tr',
            p: { a: 0, k: [0, 0] },
            a: { a: 0, k: [0, 0] },
            s: { a: 0, k: [100, 100] },
            r: { a: 0, k: 0 },
            o: { a: 0, k: 100 },
          },
        ],
      },
    ],
  });
  // The delays set the sheets off one after another. The last starts at frame 26 and arrives at
  // 62, which leaves the finished sign standing until frame 90.
  return {
    v: '5.7.0',
    fr: 60,
    ip: 0,
    op: LENGTH,
    w: 200,
    h: 200,
    layers: [
      sheet(
        [
          [8, 14],
          [22, 14],
          [34, 41],
          [27, 54],
        ],
        60,
        100,
        0,
      ),
      sheet(
        [
          [56, 14],
          [42, 14],
          [30, 41],
          [37, 54],
        ],
        140,
        62,
        10,
      ),
      sheet(
        [
          [25.5, 14],
          [38.5, 14],
          [32, 28.5],
        ],
        100,
        34,
        26,
      ),
    ],
  };
}

const ease = { i: { x: [0.2], y: [1] }, o: { x: [0.3], y: [0] } };

/**
 * Before its first keyframe a layer holds that keyframe's value, so a delayed sheet stays
 * invisible until its turn.
 */
const fade = (opacity: number, delay: number) => ({
  a: 1,
  k: [
    { t: delay, s: [0], ...ease },
    { t: delay + 24, s: [opacity] },
  ],
});

/**
 * Takes 12 frames longer than the fade, so a sheet is fully there before it stops. Height stays at
 * 100.
 */
const move = (fromX: number, delay: number) => ({
  a: 1,
  k: [
    { t: delay, s: [fromX, 100, 0], ...ease },
    { t: delay + 36, s: [100, 100, 0] },
  ],
});
