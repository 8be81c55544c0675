/*
 * Shows popovers in the gallery: a row with one opened by click and one by hover, and another that
 * is open from the start. They share one component, which holds the open state and fills the panel
 * with the same content. The state goes round in a circle: the popover asks for a change by
 * `onToggle`, and the answer comes back as `open`.
 */
import { useState } from 'react';
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { Cluster } from '../layout/cluster.tsx';
import { Text } from '../text/text.tsx';
import { Title } from '../text/title.tsx';
import { Popover, type PopoverProps } from './popover.tsx';
import { popoverMotion } from './popover-motion.ts';

export const examples: Examples = {
  Popover: () => (
    <Cluster gap="8">
      <Example label="Why this appeared" withCloseButton="Close" closeOnOutsideClick />
      <Example label="Rest the pointer here" triggerStrategy="hover" withArrow />
    </Cluster>
  ),
  // Open without being asked, it must not disturb the page around it: it stays in its place in the
  // document, leaves scrolling free and takes no focus. The fixed height keeps room for the panel,
  // which is positioned absolutely and adds none.
  Open: () => (
    <div style={{ height: 190 }}>
      <Example
        label="Open"
        isOpenAtFirst
        isPortaled={false}
        hasScrollLock={false}
        shouldFocusContentOnOpen={false}
        withArrow
        withCloseButton="Close"
      />
    </div>
  ),
};

function Example({
  label,
  isOpenAtFirst = false,
  ...props
}: Partial<PopoverProps> & { label: string; isOpenAtFirst?: boolean }) {
  const [isOpen, setIsOpen] = useState(isOpenAtFirst);
  // The given props follow the defaults for placement, spacing and motion and may replace them,
  // but `open` and `onToggle` come last and stay tied to the state.
  return (
    <Popover
      placement="bottom-start"
      spacing="large"
      withMotion={popoverMotion}
      {...props}
      open={isOpen}
      onToggle={setIsOpen}
    >
      <Popover.Trigger asChild>
        <Button variant="opacity">{label}</Button>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={label} maxWidth={300}>
          <Title tagName="h3" size="small" weightVariant="emphasized">
            Waits for your answer
          </Title>
          <Popover.Body>
            <Text tagName="p" size="small" color="subtle">
              Mira asked you on Tuesday, and the meeting is tomorrow.
            </Text>
          </Popover.Body>
          <Cluster gap="8">
            <Button variant="primary" size="small">
              Answer
            </Button>
            <Button variant="borderless" size="small">
              Later
            </Button>
          </Cluster>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
