/*
 * Shows the chip in its variants, selected looks, sizes and accessories, and as a working filter.
 * Each entry of the examples object is a function that returns what to draw. The callbacks do
 * nothing except in the filter, which keeps its own state.
 */
import { useState } from 'react';
import { Avatar } from '../avatar/avatar.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Cluster } from '../layout/cluster.tsx';
import { Chip } from './chip.tsx';
import { OptionChip } from './option-chip.tsx';

const variants = ['standard', 'transparent', 'attention', 'success', 'warning', 'alert'] as const;
/**
 * Chips need some onClick to count as selectable; without one they have no pointer cursor and no
 * hover layer to look at.
 */
const noop = () => {};

export const examples: Examples = {
  Variants: () => (
    <Cluster gap="8">
      {variants.map((variant) => (
        <Chip key={variant} variant={variant} onClick={noop}>
          <Chip.Content>{variant}</Chip.Content>
        </Chip>
      ))}
    </Cluster>
  ),
  // Draws 2 styles times 6 variants, 12 chips in one flat list. The key holds both names because
  // each variant comes twice.
  Selected: () => (
    <Cluster gap="8">
      {(['fill', 'stroke'] as const).flatMap((selectedStyle) =>
        variants.map((variant) => (
          <Chip
            key={`${selectedStyle} ${variant}`}
            variant={variant}
            selectedStyle={selectedStyle}
            isSelected
            onClick={noop}
          >
            <Chip.Content>{variant}</Chip.Content>
          </Chip>
        )),
      )}
    </Cluster>
  ),
  // Place 1, the second name, is the chosen one, so the plain and the outlined look stand side by
  // side.
  Options: () => (
    <Cluster gap="8">
      {['Original', 'With tone'].map((name, place) => (
        <OptionChip key={name} isSelected={place === 1} onClick={noop}>
          <Chip.Content>{name}</Chip.Content>
        </OptionChip>
      ))}
    </Cluster>
  ),
  // The last chip has both callbacks but is disabled, so it shows the muted colours and neither
  // callback runs.
  Accessories: () => (
    <Cluster gap="8">
      {(['xsmall', 'small', 'medium'] as const).map((size) => (
        <Chip key={size} size={size} onDelete={noop}>
          <Chip.AvatarAccessory>
            <Avatar>AQ</Avatar>
          </Chip.AvatarAccessory>
          <Chip.Content>Ada Quist</Chip.Content>
        </Chip>
      ))}
      <Chip withDropdownIcon onClick={noop}>
        <Chip.IconAccessory>
          <UIIcon src={Info} />
        </Chip.IconAccessory>
        <Chip.Content>Kind</Chip.Content>
      </Chip>
      <Chip disabled onClick={noop} onDelete={noop}>
        <Chip.AvatarAccessory>
          <Avatar>BO</Avatar>
        </Chip.AvatarAccessory>
        <Chip.Content>Ben Osei</Chip.Content>
      </Chip>
    </Cluster>
  ),
  Filter: () => <Filter />,
};

/**
 * The state lives in a component of its own, so the hook works whether the gallery renders the
 * entry above or simply calls it.
 */
function Filter() {
  // Starting from false, not undefined, gives the chip aria-pressed="false", so it is announced as
  // a switch before the first press.
  const [isSelected, setIsSelected] = useState(false);
  return (
    <Chip isSelected={isSelected} onClick={() => setIsSelected(!isSelected)}>
      <Chip.Content>Only mine</Chip.Content>
    </Chip>
  );
}
