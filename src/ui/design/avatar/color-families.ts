import { type FoundationColorName, foundationColors } from '../theme/foundation-colors.ts';

export interface ColorFamily {
  /** Strong enough to carry white text. */
  base: string;
  /** A quiet surface of the same hue. */
  subtle: string;
}

/** Colours that people and groups can choose by name. Other names have none. */
export const colorFamilyTokens: Readonly<Record<string, ColorFamily>> = {
  Ocean: family('Cyan 700', 'Cyan 200'),
  Crimson: family('Red 700', 'Red 200'),
  Azalea: family('Magenta 600', 'Magenta 200'),
  Rust: family('Orange 700', 'Orange 200'),
  Canopy: family('Green 700', 'Green 200'),
  Navy: family('Blue 800', 'Blue 200'),
  Plum: family('Purple 800', 'Purple 200'),
  Gold: family('Yellow 700', 'Yellow 200'),
  Zen: family('Cyan 800', 'Cyan 100'),
  Sunset: family('Orange 600', 'Orange 100'),
  Pink: family('Magenta 700', 'Magenta 100'),
  Tangerine: family('Orange 800', 'Orange 300'),
  Lime: family('Green 600', 'Green 100'),
  Cloud: family('Neutral 600', 'Neutral 200'),
  Orchid: family('Purple 600', 'Purple 100'),
  VividVargas: family('Blue 600', 'Blue 100'),
};

type Shade<Name> = Name extends `Foundation ${infer Color}` ? Color : never;

function family(base: Shade<FoundationColorName>, subtle: Shade<FoundationColorName>): ColorFamily {
  return {
    base: foundationColors[`Foundation ${base}`],
    subtle: foundationColors[`Foundation ${subtle}`],
  };
}
