/*
 * Draws the layout components with small coloured tiles as their content. Each entry is a function
 * that returns a finished element, so nothing is drawn until it is called. The tiles share one
 * helper, which keeps the entries down to the properties they demonstrate.
 */
import type { Examples } from '../gallery/examples.ts';
import type { ColorName } from '../tokens/color-tokens.ts';
import { Box } from './box.tsx';
import { CellGrid } from './cell-grid.tsx';
import { Cluster } from './cluster.tsx';
import { Column } from './column.tsx';
import { Split } from './split.tsx';
import { StickerFrame } from './sticker-frame.tsx';

export const examples: Examples = {
  Column: () => (
    <Column gap="Micro Small">
      <Tile>One</Tile>
      <Tile>Two</Tile>
      <Tile>Three</Tile>
    </Column>
  ),
  // The first item keeps the width of its content, and the second grows into what is left.
  Split: () => (
    <Split gap="8" alignY="center">
      <Split.Item width="hug">
        <Tile>Hugs</Tile>
      </Split.Item>
      <Split.Item width="fill">
        <Tile>Fills the rest</Tile>
      </Split.Item>
    </Split>
  ),
  'Split by width': () => (
    <Split gap="8" direction={{ xsmall: 'vertical', medium: 'horizontal' }}>
      <Tile>Below each other</Tile>
      <Tile>in a narrow window</Tile>
    </Split>
  ),
  Cluster: () => (
    <Cluster gap="4">
      {['Mail', 'Chat', 'Documents', 'Calendars', 'Issues'].map((name) => (
        <Tile key={name}>{name}</Tile>
      ))}
    </Cluster>
  ),
  // Content and stickers are given apart: the children are the content, and `division` is the grid
  // laid over it. The sticker names its cell and the edges of that cell to align to, here the top
  // right.
  StickerFrame: () => (
    <StickerFrame
      division={
        <CellGrid grid="nineSlice">
          <StickerFrame.Sticker
            cell="top-right"
            cellAlignX="right"
            cellAlignY="top"
            shouldDisplayToFit
          >
            <Tile color="Primary CTA Base">3</Tile>
          </StickerFrame.Sticker>
        </CellGrid>
      }
    >
      <Box padding="Macro Small" borderRadius="Medium" backgroundColor="Background Subtle">
        Content
      </Box>
    </StickerFrame>
  ),
};

/**
 * Draws a `span`, as tiles also stand inside `Split`, which is itself made of spans. `color` sets
 * the background; once it is given, the text takes 'Primary CTA On Base' whatever the colour is.
 */
function Tile({ children, color }: { children: string; color?: ColorName }) {
  return (
    <Box
      tagName="span"
      display="block"
      paddingX="8"
      paddingY="4"
      borderRadius="Small"
      backgroundColor={color ?? 'Opacity Surface'}
      color={color ? 'Primary CTA On Base' : 'Text Base'}
    >
      {children}
    </Box>
  );
}
