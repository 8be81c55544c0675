import type { FontSizeName } from './design-tokens.ts';

const sizeWords = { small: 'Small', medium: 'Medium', large: 'Large', xlarge: 'Large' } as const;

export type ControlTextSize = keyof typeof sizeWords;

/** The font size of a control's label. The largest controls share the "Large" text. */
export function typeSizeToken({
  font,
  size = 'medium',
}: {
  font: string;
  size?: ControlTextSize;
}): FontSizeName {
  return font === 'Action' ? `Action ${sizeWords[size]}` : `Text ${sizeWords[size]}`;
}
