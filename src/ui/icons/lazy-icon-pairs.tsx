import { lazy, Suspense, type SVGProps } from 'react';
import type { IconPair } from '#ui/design/icon-pair/icon-pair.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { createMark } from './drawing/icon-pair.tsx';
import { FileBright, FileDark } from './marks/file.ts';

/** Marks that are loaded when one is first drawn. */
export const lazyIconPairs = {
  Airtable: lazyPair(async () => {
    // The path is written out in each entry, since a bundler needs a literal path to split the
    // module off.
    const { AirtableBright, AirtableDark } = await import('./marks/airtable.tsx');
    return { bright: AirtableBright, dark: AirtableDark };
  }),
  Basecamp: lazyPair(async () => {
    const { BasecampBright, BasecampDark } = await import('./marks/basecamp.ts');
    return { bright: BasecampBright, dark: BasecampDark };
  }),
  Cad: lazyPair(async () => {
    const { CadBright, CadDark } = await import('./marks/cad.ts');
    return { bright: CadBright, dark: CadDark };
  }),
  Chrome: lazyPair(async () => {
    const { ChromeBright, ChromeDark } = await import('./marks/chrome.tsx');
    return { bright: ChromeBright, dark: ChromeDark };
  }),
  Coda: lazyPair(async () => {
    const { CodaBright, CodaDark } = await import('./marks/coda.ts');
    return { bright: CodaBright, dark: CodaDark };
  }),
  Code: lazyPair(async () => {
    const { CodeBright, CodeDark } = await import('./marks/code.ts');
    return { bright: CodeBright, dark: CodeDark };
  }),
  Disc: lazyPair(async () => {
    const { DiscBright, DiscDark } = await import('./marks/disc.ts');
    return { bright: DiscBright, dark: DiscDark };
  }),
  Gsheets: lazyPair(async () => {
    const { GsheetsBright, GsheetsDark } = await import('./marks/gsheets.ts');
    return { bright: GsheetsBright, dark: GsheetsDark };
  }),
  MsOneDrive: lazyPair(async () => {
    const { MsOneDriveBright, MsOneDriveDark } = await import('./marks/ms-one-drive.tsx');
    return { bright: MsOneDriveBright, dark: MsOneDriveDark };
  }),
  Numbers: lazyPair(async () => {
    const { NumbersBright, NumbersDark } = await import('./marks/numbers.ts');
    return { bright: NumbersBright, dark: NumbersDark };
  }),
  Okta: lazyPair(async () => {
    const { OktaBright, OktaDark } = await import('./marks/okta.ts');
    return { bright: OktaBright, dark: OktaDark };
  }),
  Package: lazyPair(async () => {
    const { PackageBright, PackageDark } = await import('./marks/package.ts');
    return { bright: PackageBright, dark: PackageDark };
  }),
  Shortcut: lazyPair(async () => {
    const { ShortcutBright, ShortcutDark } = await import('./marks/shortcut.ts');
    return { bright: ShortcutBright, dark: ShortcutDark };
  }),
  ShortcutApp: lazyPair(async () => {
    const { ShortcutAppBright, ShortcutAppDark } = await import('./marks/shortcut-app.ts');
    return { bright: ShortcutAppBright, dark: ShortcutAppDark };
  }),
  Slideshow: lazyPair(async () => {
    const { SlideshowBright, SlideshowDark } = await import('./marks/slideshow.ts');
    return { bright: SlideshowBright, dark: SlideshowDark };
  }),
  Video: lazyPair(async () => {
    const { VideoBright, VideoDark } = await import('./marks/video.ts');
    return { bright: VideoBright, dark: VideoDark };
  }),
} satisfies Record<string, IconPair>;

/** What can't be loaded is drawn as a plain file. */
export function lazyPair(load: () => Promise<IconPair>): IconPair {
  // Each mode calls load for itself when it is first drawn. With an import that costs nothing
  // extra, as a module is evaluated once and then shared. The async wrappers also turn an error
  // thrown directly by load into a rejection, which lazyMark can catch.
  return {
    bright: lazyMark(async () => (await load()).bright, FileBright),
    dark: lazyMark(async () => (await load()).dark, FileDark),
  };
}

/**
 * Call it once per mark and outside of rendering: lazy makes a new component type each time, and a
 * new type would be mounted afresh and suspend again.
 */
function lazyMark(load: () => Promise<Glyph>, StandIn: Glyph): Glyph {
  // The catch keeps a failed load from being thrown into the tree, where it would need an error
  // boundary. React keeps the result of the first load, so a mark that fell back stays a plain
  // file until the page is loaded again.
  const Loaded = lazy(async () => ({ default: await load().catch(() => StandIn) }));
  // Blank and the loaded mark get the same props, so size and label hold while they are swapped.
  // Blank is assigned further down, which works because it is read on rendering, after the module
  // has run.
  return function LazyMark(props: SVGProps<SVGSVGElement>) {
    return (
      <Suspense fallback={<Blank {...props} />}>
        <Loaded {...props} />
      </Suspense>
    );
  };
}

/** Keeps the place of a mark that is on its way. */
const Blank = createMark('Blank', { shapes: () => null });
