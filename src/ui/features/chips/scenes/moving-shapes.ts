/** A place at a time: frames at 30 a second, then pixels from the middle of the picture. */
type Step = readonly [frame: number, x: number, y: number];

export interface MovingShape {
  width: number;
  height: number;
  radius?: number;
  /** Red, green and blue, each between 0 and 1. */
  color: readonly [number, number, number];
  /** The places that the shape moves through. Before the first it isn't there. */
  steps: readonly [Step, ...Step[]];
}

const width = 240;
const height = 120;

/** Rounded boxes that move, as a document for the animation player. The first lies on top. */
export function movingShapes(length: number, shapes: readonly MovingShape[]): object {
  return {
    v: '5.7.0',
    fr: 30,
    ip: 0,
    op: length,
    w: width,
    h: height,
    layers: shapes.map((shape) => layerOf(shape, length)),
  };
}

const still = (value: unknown) => ({ a: 0, k: value });
const unmoved = { p: still([0, 0]), a: still([0, 0]), s: still([100, 100]), r: still(0) };
const ease = { i: { x: [0.2], y: [1] }, o: { x: [0.4], y: [0] } };
const fadeFrames = 8;

function layerOf(shape: MovingShape, length: number) {
  const [first] = shape.steps;
  const fade = [
    { t: first[0], s: [0], ...ease },
    { t: first[0] + fadeFrames, s: [100] },
  ];
  const path = shape.steps.map(([frame, x, y]) => ({
    t: frame,
    s: [width / 2 + x, height / 2 + y, 0],
    ...ease,
  }));
  return {
    ty: 4,
    ip: 0,
    op: length,
    st: 0,
    ks: {
      o: first[0] > 0 ? { a: 1, k: fade } : still(100),
      p: path.length > 1 ? { a: 1, k: path } : still(path[0]?.s),
      a: still([0, 0, 0]),
      s: still([100, 100, 100]),
      r: still(0),
    },
    shapes: [
      {
        ty: 'gr',
        it: [
          {
            ty: 'rc',
            s: still([shape.width, shape.height]),
            p: still([0, 0]),
            r: still(shape.radius ?? 3),
          },
          { ty: 'fl', c: still([...shape.color, 1]), o: still(100) },
          { ty: 'tr', ...unmoved, o: still(100) },
        ],
      },
    ],
  };
}

export const paper = [1, 1, 1] as const;
export const ink = [0.13, 0.12, 0.11] as const;
export const line = [0.87, 0.86, 0.84] as const;
export const accent = [0.2, 0.38, 0.87] as const;
