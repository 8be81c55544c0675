import type { SVGProps } from 'react';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { type Drawing, DrawingContent } from './drawing.tsx';
import { useUniqueInlineId } from './use-unique-inline-id.ts';

/** Both members of a mark. Most look the same in both modes. */
export function createIconPair(
  name: string,
  bright: Drawing,
  dark: Drawing = bright,
): readonly [Bright: Glyph, Dark: Glyph] {
  return [createMark(`${name}Bright`, bright), createMark(`${name}Dark`, dark)];
}

/** Whoever shows a mark gives it its size. Every property of an `svg` element replaces our own. */
export function createMark(name: string, drawing: Drawing): Glyph {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each mark, as modules load
  const Mark: Glyph = (props) => <DrawnMark drawing={drawing} image={props} />;
  Mark.displayName = name;
  return Mark;
}

function DrawnMark({ drawing, image }: { drawing: Drawing; image: SVGProps<SVGSVGElement> }) {
  // A mark never changes its definitions, so the hooks keep their order.
  const ids = (drawing.definitions ?? []).map(useUniqueInlineId);
  return (
    <svg
      xmlns="http://www.w3.org/2000/svg"
      fill="none"
      viewBox="0 0 24 24"
      focusable={false}
      role="presentation"
      {...image}
    >
      <DrawingContent drawing={drawing} ids={ids} />
    </svg>
  );
}
