/*
 * Shows tooltips in three examples: closed ones to be tried by hand, bubbles above and below their
 * triggers, and a rich bubble with all its parts. The open ones use `Tooltip.Control` with a fixed
 * `open` and a ref to their button, so no state is needed and nothing closes them. They are not
 * portaled and so stay inside their example, where padding keeps room for them.
 */
import { useRef } from 'react';
import { Button } from '../button/button.tsx';
import { IconButton } from '../button/icon-button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Info } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Cluster } from '../layout/cluster.tsx';
import type { Placement } from '../overlay/use-floating-box.ts';
import { Toggletip } from './toggletip.tsx';
import { Tooltip } from './tooltip.tsx';

export const examples: Examples = {
  Tooltip: () => (
    <Cluster gap="8">
      <Tooltip title="Opens the details">
        <IconButton variant="borderless" aria-label="Details">
          <UIIcon src={Info} />
        </IconButton>
      </Tooltip>
      <Tooltip title="Anyone with the link can read this stack" placement="right">
        <Button variant="outline">Share</Button>
      </Tooltip>
      <Toggletip title="Only you see what you searched for." aria-label="About your searches" />
    </Cluster>
  ),
  // One bubble stands above its button and one below, so there is padding on both sides; the wide
  // gap keeps the two apart.
  Placements: () => (
    <div style={{ padding: '56px 160px', display: 'flex', gap: 240 }}>
      {(['top', 'bottom'] as const).map((placement) => (
        <OpenBubble key={placement} placement={placement} />
      ))}
    </div>
  ),
  // Nearly all the room is below, because the bubble hangs from the button at `bottom-start`.
  Rich: () => (
    <div style={{ padding: '8px 0 190px' }}>
      <RichBubble />
    </div>
  ),
};

function OpenBubble({ placement }: { placement: Placement }) {
  // React fills the ref with the button, and the bubble takes it as the thing to point at.
  const triggerRef = useRef<HTMLElement>(null);
  return (
    <>
      <Button ref={triggerRef} variant="opacity">
        {placement}
      </Button>
      <Tooltip.Control open triggerRef={triggerRef} placement={placement} isPortaled={false}>
        Stands on the {placement}
      </Tooltip.Control>
    </>
  );
}

function RichBubble() {
  const triggerRef = useRef<HTMLElement>(null);
  // `inverse` is switched off because a bubble is otherwise drawn in the opposite mode, and 320
  // replaces the usual width limit of 256. In the actions, the automatic right margin of the
  // subtext pushes the button to the end.
  return (
    <>
      <Button ref={triggerRef} variant="opacity">
        What is new
      </Button>
      <Tooltip.Control
        open
        triggerRef={triggerRef}
        variant="rich"
        placement="bottom-start"
        isPortaled={false}
        inverse={false}
        maxWidth={320}
      >
        <Tooltip.Title weightVariant="emphasized">Ask across your apps</Tooltip.Title>
        <Tooltip.Text>
          Answers come with the mails and documents that they were taken from.
        </Tooltip.Text>
        <Tooltip.Actions>
          <Tooltip.Subtext size="small">1 of 3</Tooltip.Subtext>
          <Button variant="primary" size="small">
            Next
          </Button>
        </Tooltip.Actions>
      </Tooltip.Control>
    </>
  );
}
