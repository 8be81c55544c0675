/*
 * Fills a gallery page with tiles at a fixed width: one for each size with all slots in use, then
 * a short label with its accessory in the line.
 */
import { IconButton } from '../button/icon-button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Close, Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { ActionTile } from './action-tile.tsx';
import { ActionTileLayout } from './action-tile-layout.tsx';

/**
 * One element serves all the tiles below, as React mounts a separate button wherever it is placed.
 */
const dismiss = (
  <IconButton size="small" variant="borderless" aria-label="Dismiss">
    <UIIcon src={Close} />
  </IconButton>
);

export const examples: Examples = {
  // The small tile gets the same props as the others but shows neither subtext nor button, because
  // ActionTile drops both at that size.
  ActionTile: () => (
    <div style={{ display: 'grid', gap: 12, width: 280 }}>
      {(['small', 'medium', 'large'] as const).map((size) => (
        <ActionTile
          key={size}
          size={size}
          isFullWidth
          withLabel="Sum up what changed in the plan for the spring"
          withSubtext={<ActionTileLayout.SubText>From 4 documents</ActionTileLayout.SubText>}
          withStartAccessory={<UIIcon src={Info} />}
          withEndAccessory={dismiss}
        />
      ))}
      <ActionTile
        isFullWidth
        withLabel="Start"
        endAccessoryLayout="inline"
        withEndAccessory={dismiss}
      />
    </div>
  ),
};
