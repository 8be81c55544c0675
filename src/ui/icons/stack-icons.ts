/*
 * Gathers the signs for stacks, each passed through createGlyph so that they share one form. Most
 * come straight from Lucide; those it is not asked for are built here with createLucideIcon from
 * lists of paths, which the helper at the end puts together.
 */
import {
  Cat,
  Code,
  createLucideIcon,
  Dog,
  FlaskConical,
  Football,
  type IconNode,
  ListChecks,
  Luggage,
  Mail,
  Map as MapIcon,
  Monitor,
  PawPrint,
} from 'lucide-react';
import { createGlyph } from '#ui/design/icons/glyph.tsx';

/** The signs that a stack can have besides an emoji. The first is what it has without one. */
export const StacksFill = createGlyph(
  createLucideIcon('stacks-fill', [
    path('M12 2.5 21.5 7.3 12 12.1 2.5 7.3Z', { fill: 'currentColor' }),
    path('m2.5 12 9.5 4.8 9.5-4.8'),
    path('m2.5 16.7 9.5 4.8 9.5-4.8'),
  ]),
);
export const BeakerLine = createGlyph(FlaskConical);
export const CatLine = createGlyph(Cat);
export const ChecklistLine = createGlyph(ListChecks);
export const CodeLine = createGlyph(Code);
export const DesktopScreenLine = createGlyph(Monitor);
export const Dog1Line = createGlyph(Dog);
export const Dog2Line = createGlyph(PawPrint);
export const EmailLine = createGlyph(Mail);
export const FootballLine = createGlyph(Football);
/**
 * The strokes that are only .01 long show as dots, because Lucide draws lines with round ends.
 */
export const GiraffeLine = createGlyph(
  createLucideIcon('giraffe', [
    path('M9 22V11.5H6.5A2.2 2.2 0 0 1 5.5 7.3L10 5.5h2.5A3.5 3.5 0 0 1 16 9l2 13'),
    path('M10.5 5.5V2.5'),
    path('M14 5.5V2.5'),
    path('M10.5 8.5h.01'),
    path('M13 13h.01'),
    path('M12.5 17.5h.01'),
  ]),
);
/**
 * Imported as MapIcon so that the name Map still means JavaScript's own class in this module.
 */
export const MapLine = createGlyph(MapIcon);
export const TravelLine = createGlyph(Luggage);
export const UnicornLine = createGlyph(
  createLucideIcon('unicorn', [
    path('M10.5 8.5 5 2l8 4.5'),
    path('M13 6.5c4.5.3 7.5 4 7.5 9.5v6'),
    path(
      'M10.5 8.5C8.5 10 7 12.5 4 14.8a2.2 2.2 0 0 0 2 3.7c2-.4 3.5-1.5 5.5-2C12.5 18 12 20 11 22',
    ),
    path('M11.5 11.5h.01'),
    path('M16.5 11c.8 1.5 1.2 3 1.2 5'),
  ]),
);

/**
 * A function declaration, since the icons above call it while the module loads; a const arrow
 * function down here would not be ready yet.
 */
function path(d: string, attributes: Record<string, string> = {}): IconNode[number] {
  // The path data is also the React key, so no two paths of one icon may be equal. Attributes come
  // last and win over both.
  return ['path', { d, key: d, ...attributes }];
}
