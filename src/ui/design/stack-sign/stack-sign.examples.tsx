/*
 * Shows the sign in the gallery: in its sizes with an emoji, in its colours with one glyph, and
 * with each of the stack icons.
 */
import * as stackIcons from '#ui/icons/stack-icons.ts';
import type { Examples } from '../gallery/examples.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Cluster } from '../layout/cluster.tsx';
import { stackColorCount } from './stack-colors.ts';
import { StackSign } from './stack-sign.tsx';

/**
 * The numbers 0 to 15. The extra one is for 0, which is grey and not among the 15 counted colours.
 */
const colors = Array.from({ length: stackColorCount + 1 }, (_, number) => number);

export const examples: Examples = {
  Sizes: () => (
    <Cluster gap="12">
      {([20, 24, 32, 40, 56, 64] as const).map((size) => (
        <StackSign key={size} size={size} color={2}>
          🌊
        </StackSign>
      ))}
    </Cluster>
  ),
  Colours: () => (
    <Cluster gap="8">
      {colors.map((color) => (
        <StackSign key={color} size={32} color={color}>
          <UIIcon src={stackIcons.StacksFill} size="small" />
        </StackSign>
      ))}
    </Cluster>
  ),
  // The remainder keeps to the eight soft colours: index 7 gives colour 8, and index 8 begins
  // again at 1.
  Icons: () => (
    <Cluster gap="8">
      {Object.entries(stackIcons).map(([name, icon], index) => (
        <StackSign key={name} size={40} color={(index % 8) + 1}>
          <UIIcon src={icon} />
        </StackSign>
      ))}
    </Cluster>
  ),
};
