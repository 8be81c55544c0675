/*
 * Wraps the rich tooltip for use as a tour step: it is held open by its props and tied to an
 * element found elsewhere instead of a trigger of its own. The caller decides when it is rendered
 * and supplies the button that leads on.
 */
import { type ReactNode, useMemo } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { Placement } from '#ui/design/overlay/use-floating-box.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';

export interface TourBubbleProps {
  /** The element that the bubble points at. */
  anchor: Element;
  placement: Placement;
  picture?: ReactNode;
  title: string;
  text: string;
  step: number;
  totalSteps: number;
  /** The button that leads on. */
  children?: ReactNode;
}

/** One step of a tour. */
export function TourBubble({
  anchor,
  placement,
  picture,
  title,
  text,
  step,
  totalSteps,
  children,
}: TourBubbleProps) {
  const { t } = useTranslation();
  // The tooltip expects a ref, the callers have an element. The memo keeps one ref object per
  // anchor, so it changes only when the bubble moves to another element.
  const triggerRef = useMemo(() => ({ current: anchor }), [anchor]);
  return (
    <Tooltip.Control
      open
      auto
      inverse
      variant="rich"
      maxWidth={320}
      triggerRef={triggerRef}
      placement={placement}
      withIllustration={picture}
      shouldReturnFocus={false}
    >
      <Tooltip.Title weightVariant="emphasized">{title}</Tooltip.Title>
      <Tooltip.Text>{text}</Tooltip.Text>
      <Tooltip.Actions>
        <Tooltip.Subtext size="small">
          {t('chat_forward_onboarding_step_counter', { step, total: totalSteps })}
        </Tooltip.Subtext>
        {children}
      </Tooltip.Actions>
    </Tooltip.Control>
  );
}
