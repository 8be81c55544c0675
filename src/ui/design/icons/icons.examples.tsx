/*
 * Shows the glyphs in the gallery by going through all exports of the two glyph modules, so one
 * that is added there appears here by itself. Such a module must therefore export nothing but
 * glyphs.
 */
import type { Examples } from '../gallery/examples.ts';
import { Cluster } from '../layout/cluster.tsx';
import * as glyphs from './component-glyphs.ts';
import * as pageGlyphs from './glyphs.ts';
import { PictogramIcon } from './pictogram-icon.tsx';
import { UIIcon } from './ui-icon.tsx';

export const examples: Examples = {
  // `flatMap` makes one flat list in which each name returns for each size, so the key needs both.
  UIIcon: () => (
    <Cluster gap="8">
      {(['small', 'medium', 'large'] as const).flatMap((size) =>
        Object.entries(glyphs).map(([name, glyph]) => (
          <UIIcon key={`${size} ${name}`} src={glyph} size={size} />
        )),
      )}
    </Cluster>
  ),
  Glyphs: () => (
    <Cluster gap="12">
      {Object.entries(pageGlyphs).map(([name, glyph]) => (
        <span key={name} title={name}>
          <UIIcon src={glyph} />
        </span>
      ))}
    </Cluster>
  ),
  PictogramIcon: () => <PictogramIcon src={glyphs.CircleCheck} aria-label="Done" />,
};
