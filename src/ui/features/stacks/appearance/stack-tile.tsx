import type { Stack } from '#api/records/stack.ts';
import { stackLogoUrl } from '#stack-model/stack.ts';
import { StackIcon, type StackIconProps } from './stack-icon.tsx';

export interface StackTileProps
  extends Omit<StackIconProps, 'colorIndex' | 'customColor' | 'emoji' | 'iconUrl' | 'icon'> {
  stack: Stack;
}

/** The sign of a stack as it is, on its own colour. */
export function StackTile({ stack, ...others }: StackTileProps) {
  const { color_index, custom_color, emoji } = stack.stack_data ?? {};
  return (
    <StackIcon
      {...others}
      // Over a cover all tiles have the colour of the page.
      colorIndex={others.isOnPicture ? 0 : color_index}
      customColor={custom_color}
      emoji={emoji}
      iconUrl={stackLogoUrl(stack)}
    />
  );
}
StackTile.displayName = 'StackTile';
