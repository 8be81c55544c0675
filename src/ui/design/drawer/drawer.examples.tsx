/*
 * Three small live examples, one for each way a drawer can stand on the page. Each keeps its own
 * open flag in state, and the drawer only follows it: a button outside sets or flips the flag, and
 * the close button inside the shared content calls back to clear it. The modal one starts closed,
 * the other two start open.
 */
import { useRef, useState } from 'react';
import { Button } from '../button/button.tsx';
import { IconButton } from '../button/icon-button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Close } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Text } from '../text/text.tsx';
import { Title } from '../text/title.tsx';
import { Drawer } from './drawer.ts';

export const examples: Examples = {
  ModalDrawer: () => <ModalExample />,
  OverlayDrawer: () => <OverlayExample />,
  InlineDrawer: () => <InlineExample />,
};

/**
 * The fixed height gives the frame of the inline drawer something to fill, since that one is 100%
 * high. The const assertion keeps 'relative' and 'border-box' as literal types, which a style prop
 * needs.
 */
const frame = {
  position: 'relative',
  boxSizing: 'border-box',
  height: 220,
  border: '1px solid var(--tvm-color__border__subtle)',
} as const;

/**
 * Returns a fragment, so that header, container and footer become direct children of the drawer's
 * flex column and the container can take the room between them.
 */
function Content({ onClose }: { onClose: () => void }) {
  return (
    <>
      <Drawer.Header>
        <Drawer.LayoutItem width="fill">
          <Title tagName="h3" size="small" weightVariant="emphasized">
            Details
          </Title>
        </Drawer.LayoutItem>
        <IconButton variant="borderless" size="small" aria-label="Close" onClick={onClose}>
          <UIIcon src={Close} />
        </IconButton>
      </Drawer.Header>
      <Drawer.Container style={{ padding: 16 }}>
        <Text size="small" color="subtle">
          Edited by Mira on Tuesday. Shared with the whole team.
        </Text>
      </Drawer.Container>
      <Drawer.Footer>
        <Drawer.LayoutItem shift="right">
          <Button variant="opacity" size="small">
            Open
          </Button>
        </Drawer.LayoutItem>
      </Drawer.Footer>
    </>
  );
}

function ModalExample() {
  const [isOpen, setIsOpen] = useState(false);
  // Serves both the close button and onRequestClose, by which the drawer passes on Escape and a
  // click on the scrim.
  const close = () => setIsOpen(false);
  return (
    <>
      <Button variant="opacity" onClick={() => setIsOpen(true)}>
        Show details
      </Button>
      <Drawer.ModalDrawer
        alignment="right"
        isOpen={isOpen}
        onRequestClose={close}
        aria-label="Details"
      >
        <Content onClose={close} />
      </Drawer.ModalDrawer>
    </>
  );
}

function OverlayExample() {
  const [isOpen, setIsOpen] = useState(true);
  // The drawer lies over the element of this ref, which also holds the button that toggles it.
  const anchorRef = useRef<HTMLDivElement>(null);
  return (
    <div ref={anchorRef} style={{ ...frame, padding: 16 }}>
      <Button variant="opacity" onClick={() => setIsOpen(!isOpen)}>
        Over the page
      </Button>
      <Drawer.OverlayDrawer
        anchorRef={anchorRef}
        alignment="right"
        isOpen={isOpen}
        width={260}
        height={220}
      >
        <Content onClose={() => setIsOpen(false)} />
      </Drawer.OverlayDrawer>
    </div>
  );
}

function InlineExample() {
  const [isOpen, setIsOpen] = useState(true);
  return (
    <div style={frame}>
      <Drawer.InlineDrawerFrame
        withDrawer={
          <Drawer.InlineDrawer alignment="left" isOpen={isOpen} width={260}>
            <Content onClose={() => setIsOpen(false)} />
          </Drawer.InlineDrawer>
        }
      >
        <div style={{ padding: 16 }}>
          <Button variant="opacity" onClick={() => setIsOpen(!isOpen)}>
            Beside the page
          </Button>
        </div>
      </Drawer.InlineDrawerFrame>
    </div>
  );
}
