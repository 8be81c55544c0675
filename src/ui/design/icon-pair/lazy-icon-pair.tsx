import { lazy, Suspense, type SVGProps } from 'react';
import type { Glyph } from '../icons/glyph.tsx';
import type { IconPair } from './icon-pair.tsx';

type LoadModule = () => Promise<Readonly<Record<string, Glyph>>>;

/**
 * A pair whose drawings are loaded when they are first shown. Each module exports its drawing
 * under the name of the mark and the mode, such as `ChromeDark`. One that can't be loaded is shown
 * as the general mark.
 */
export function lazyIconPair(
  name: string,
  load: Readonly<Record<keyof IconPair, LoadModule>>,
  general: IconPair,
): IconPair {
  return {
    dark: createLazyGlyph(`${name}Dark`, load.dark, general.dark),
    bright: createLazyGlyph(`${name}Bright`, load.bright, general.bright),
  };
}

function createLazyGlyph(name: string, load: LoadModule, general: Glyph): Glyph {
  const Loaded = lazy(async () => {
    try {
      const module = await load();
      return { default: module[name] ?? general };
    } catch {
      return { default: general };
    }
  });
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each drawing, outside of any rendering
  function LazyGlyph(props: SVGProps<SVGSVGElement>) {
    return (
      // Keeps the place, so that nothing jumps.
      <Suspense fallback={<svg {...props} aria-hidden="true" />}>
        <Loaded {...props} />
      </Suspense>
    );
  }
  LazyGlyph.displayName = name;
  return LazyGlyph;
}
