import { createContext, useContext } from 'react';

/** Pixels: the tile, what it holds, and how far a badge reaches over its corner, doubled. */
export const tileMeasures = {
  small: { outer: 24, inner: 16, stickerOffset: 0 },
  medium: { outer: 32, inner: 20, stickerOffset: 8 },
  large: { outer: 40, inner: undefined, stickerOffset: 8 },
  xlarge: { outer: 48, inner: undefined, stickerOffset: 6 },
  '2xlarge': { outer: 56, inner: undefined, stickerOffset: 6 },
  '3xlarge': { outer: 64, inner: undefined, stickerOffset: 6 },
} as const;

export type TileSize = keyof typeof tileMeasures;

/** The size of the tiles inside, unless they bring their own. */
export const TileSizeContext = createContext<TileSize>('xlarge');

export function useTileSize(size: TileSize | undefined): TileSize {
  const surrounding = useContext(TileSizeContext);
  return size ?? surrounding;
}
