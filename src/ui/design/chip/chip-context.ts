import { createContext, useContext } from 'react';

export type ChipSize = 'xsmall' | 'small' | 'medium';

/** What a chip says to the accessories in it. */
export const ChipContext = createContext<{ size: ChipSize; isDisabled: boolean }>({
  size: 'medium',
  isDisabled: false,
});

/** Makes all chips inside extra small, for places such as a dense line of text. */
export const XSmallChipsContext = createContext(false);

export function useChipSize(size: ChipSize): ChipSize {
  return useContext(XSmallChipsContext) ? 'xsmall' : size;
}
