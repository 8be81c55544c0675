import type { SVGProps } from 'react';
import type { Glyph } from '../icons/glyph.tsx';
import { useTheme } from '../theme/use-theme.ts';

/** One mark, drawn for each mode. */
export type IconPair = Readonly<Record<'dark' | 'bright', Glyph>>;

export interface PairIconProps extends SVGProps<SVGSVGElement> {
  pair: IconPair;
}

/** The mark of an app or a kind of file, as the mode needs it. */
export function PairIcon({ pair, ...others }: PairIconProps) {
  const Icon = pair[useTheme().mode];
  return <Icon {...others} />;
}
PairIcon.displayName = 'PairIcon';
