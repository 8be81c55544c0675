import { useAtomValue } from 'jotai';
import type { ReactNode } from 'react';
import type { TileSize } from '#ui/design/icon-tile/tile-size.ts';
import { StackTile, stacksAtom } from '#ui/features/stacks/entry.ts';

export interface OwnStackIconProps {
  shareId: string | null | undefined;
  size: TileSize;
  /** Shown for stacks that the user doesn't have. */
  fallback: ReactNode;
}

/** The sign that a stack has been given. */
export function OwnStackIcon({ shareId, size, fallback }: OwnStackIconProps) {
  const stack = useAtomValue(stacksAtom)?.find(({ sharing_id }) => sharing_id === shareId);
  return stack ? <StackTile stack={stack} size={pixels[size]} /> : fallback;
}

const pixels = {
  small: 24,
  medium: 32,
  large: 40,
  xlarge: 40,
  '2xlarge': 56,
  '3xlarge': 64,
} as const satisfies Record<TileSize, number>;
