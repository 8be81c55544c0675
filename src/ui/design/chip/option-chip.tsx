import { Chip, type ChipProps } from './chip.tsx';

export interface OptionChipProps extends Omit<ChipProps, 'variant' | 'selectedStyle'> {
  isSelected: boolean;
}

/** One of a few things to choose from. What is chosen has a blue outline. */
export function OptionChip({ isSelected, ...others }: OptionChipProps) {
  return (
    <Chip
      {...others}
      isSelected={isSelected}
      variant={isSelected ? 'attention' : 'standard'}
      selectedStyle="stroke"
    />
  );
}
OptionChip.displayName = 'OptionChip';
