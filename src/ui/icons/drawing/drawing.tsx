import type { ReactNode } from 'react';

/** A picture on a grid of 24 units, in colours of its own. */
export interface Drawing {
  /** The gradients and clips that its shapes refer to. */
  definitions?: readonly Definition[];
  /** The shapes in painting order. `paints` refer to the definitions, in the same order. */
  shapes: (paints: readonly string[]) => ReactNode;
}

export interface Gradient {
  type: 'linear' | 'radial';
  /** Of a linear gradient x1, y1, x2, y2; of a radial one cx, cy, r. In units of the grid. */
  geometry: readonly number[];
  /** Colours at equal distances. */
  colors: readonly string[];
}

/** Cuts off what stands over the edge of the grid. */
export interface SquareClip {
  type: 'square';
}

export type Definition = Gradient | SquareClip;

export function linear(
  line: readonly [x1: number, y1: number, x2: number, y2: number],
  ...colors: string[]
): Gradient {
  return { type: 'linear', geometry: line, colors };
}

export function radial(
  circle: readonly [cx: number, cy: number, r: number],
  ...colors: string[]
): Gradient {
  return { type: 'radial', geometry: circle, colors };
}

/** What stands inside the `svg` element. `ids` name the definitions, in their order. */
export function DrawingContent({ drawing, ids }: { drawing: Drawing; ids: readonly string[] }) {
  const { definitions = [], shapes } = drawing;
  return (
    <>
      {shapes(ids.map((id) => `url(#${id})`))}
      {definitions.length > 0 && (
        <defs>
          {definitions.map((definition, index) => (
            <DefinitionElement key={ids[index]} id={ids[index]} definition={definition} />
          ))}
        </defs>
      )}
    </>
  );
}

function DefinitionElement({ id, definition }: { id?: string; definition: Definition }) {
  if (definition.type === 'square') {
    return (
      <clipPath id={id}>
        <path d="M0 0h24v24H0z" />
      </clipPath>
    );
  }
  const { type, geometry, colors } = definition;
  const [a, b, c, d] = geometry;
  const stops = colors.map((color, index) => (
    <stop key={color} offset={index / (colors.length - 1)} stopColor={color} />
  ));
  return type === 'linear' ? (
    <linearGradient id={id} gradientUnits="userSpaceOnUse" x1={a} y1={b} x2={c} y2={d}>
      {stops}
    </linearGradient>
  ) : (
    <radialGradient id={id} gradientUnits="userSpaceOnUse" cx={a} cy={b} r={c}>
      {stops}
    </radialGradient>
  );
}
