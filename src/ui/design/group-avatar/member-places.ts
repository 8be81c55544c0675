import type { AvatarSize } from '../avatar/avatar-overrides.ts';

/** Pixels. */
export const groupTileSizes = { xsmall: 16, small: 24, medium: 32, large: 40 } as const;

/** Pixels of the member and of its initials, by the size of the tile and the member's position. */
const memberSizes: Record<AvatarSize, readonly (readonly [tile: number, text: number])[]> = {
  large: [
    [24, 10],
    [21, 9],
    [15, 8],
    [12, 6],
  ],
  medium: [
    [19, 9],
    [16, 8],
    [12, 6],
    [10, 5],
  ],
  small: [
    [14, 7],
    [12, 6],
    [9, 5],
    [7, 4],
  ],
  xsmall: [
    [10, 5],
    [8, 4],
    [6, 3],
    [5, 3],
  ],
};

/** The middle of each member as a part of the tile: the larger a member, the nearer the middle. */
const centers = [
  [0.325, 0.325],
  [0.725, 0.725],
  [0.8, 0.2],
  [0.2125, 0.7875],
] as const;

export interface MemberPlace {
  avatarSize: 'small' | 'xsmall';
  /** Pixels. */
  tileSize: number;
  textSize: number;
  x: number;
  y: number;
}

/** Where a member stands in its tile and how large it is. None for those who find no room. */
export function placeMember(size: AvatarSize, position: number): MemberPlace | undefined {
  const measures = memberSizes[size][position];
  const center = centers[position];
  if (!measures || !center) return undefined;
  const [tileSize, textSize] = measures;
  const hasRoomForTwoLetters =
    (size === 'large' && position <= 1) || (size === 'medium' && position === 0);
  return {
    avatarSize: hasRoomForTwoLetters ? 'small' : 'xsmall',
    tileSize,
    textSize,
    x: center[0] * groupTileSizes[size],
    y: center[1] * groupTileSizes[size],
  };
}
