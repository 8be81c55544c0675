import { createContext } from 'react';

export type ActionTileSize = 'small' | 'medium' | 'large';

/** What a tile says to its parts, and its size to the tiles in it. */
export const ActionTileContext = createContext<{ size: ActionTileSize; hasSubText: boolean }>({
  size: 'medium',
  hasSubText: false,
});
