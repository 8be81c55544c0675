import { type CSSProperties, createContext } from 'react';
import { type RadiusName, spacingVars } from '../tokens/design-tokens.ts';

export type ListSpacing = 'xsmall' | 'small' | 'medium' | 'large';

/** What a list says about its rows, which may differ. */
export interface ListSettings {
  isSelectable: boolean;
  spacing: ListSpacing;
  verticalAlign: 'center' | 'top';
  borderRadius: RadiusName;
}

export const ListContext = createContext<ListSettings>({
  isSelectable: false,
  spacing: 'medium',
  verticalAlign: 'center',
  borderRadius: 'None',
});

/** A spacing name ("8"), any other length as text, or a number of pixels. */
type Padding = string | number;

/** An axis wins over its sides. */
export interface PaddingProps {
  padding?: Padding | undefined;
  paddingLeft?: Padding | undefined;
  paddingRight?: Padding | undefined;
  paddingTop?: Padding | undefined;
  paddingBottom?: Padding | undefined;
  paddingX?: Padding | undefined;
  paddingY?: Padding | undefined;
}

/** The paddings as inline style, and the other properties. */
export function splitPadding<Props extends PaddingProps>({
  padding,
  paddingLeft,
  paddingRight,
  paddingTop,
  paddingBottom,
  paddingX,
  paddingY,
  ...others
}: Props): [CSSProperties, Omit<Props, keyof PaddingProps>] {
  const sides = {
    padding,
    paddingLeft: paddingX ?? paddingLeft,
    paddingRight: paddingX ?? paddingRight,
    paddingTop: paddingY ?? paddingTop,
    paddingBottom: paddingY ?? paddingBottom,
  };
  const given = Object.entries(sides).filter(([, value]) => value !== undefined);
  return [Object.fromEntries(given.map(([side, value]) => [side, lengthOf(value)])), others];
}

function lengthOf(value: Padding | undefined): Padding | undefined {
  return typeof value === 'string' && isSpacingName(value) ? spacingVars[value] : value;
}

function isSpacingName(name: string): name is keyof typeof spacingVars {
  return Object.hasOwn(spacingVars, name);
}
