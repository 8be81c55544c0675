/*
 * Offers a small button that opens a popover with the reasoning behind a card, followed by badges
 * for priority, confidence and signals. Cards don't use the component directly: they call
 * reasoningAction and pass what it returns to the head of their frame. Signals with a known label
 * are translated, and others are shown in readable form.
 */
import { useState } from 'react';
import { i18n, type PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import type { DailyBriefReasoning } from '../cards/brief-card.ts';
import * as styles from './views.css.ts';

/**
 * The priority is the key here and also the end of a message key below, so another level needs
 * both a tone and a translated text.
 */
const tones = { high: 'alert', medium: 'warning', low: 'neutral' } as const;

/**
 * Signals that are missing here still get a badge through signalName, though untranslated. The
 * type promises a label for any string, so look them up there rather than directly.
 */
const signalLabels: Readonly<Record<string, PlainMessageKey>> = {
  authority_stakeholder: 'daily_summary_reasoning_signal_authority_stakeholder',
  blocking: 'daily_summary_reasoning_signal_blocking',
  deadline_this_week: 'daily_summary_reasoning_signal_deadline_this_week',
  deadline_today: 'daily_summary_reasoning_signal_deadline_today',
  review_requested: 'daily_summary_reasoning_signal_review_requested',
  role_priority: 'daily_summary_reasoning_signal_role_priority',
  sprint_active: 'daily_summary_reasoning_signal_sprint_active',
  stale: 'daily_summary_reasoning_signal_stale',
};

/** Tells why the assistant has chosen the card. */
function CardReasoningButton({ reasoning: why }: { reasoning: DailyBriefReasoning }) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  // One text in three places: it names the button, which has only an icon, it names the popover,
  // and it is the title within.
  const header = t('daily_summary_reasoning_popover_header');
  // The confidence is compared with undefined further down, so that a confidence of 0 still gets
  // its badge. The signals serve as React keys, which counts on none occurring twice in a card.
  const { priorityLabel, confidence, signals } = why;
  return (
    <Popover
      open={isOpen}
      onToggle={setIsOpen}
      placement="bottom-start"
      spacing="large"
      withCloseButton={t('close')}
      withMotion={popoverMotion}
      hasScrollLock={false}
      closeOnOutsideClick
    >
      <Popover.Trigger asChild>
        <IconButton variant="borderless" size="small" iconSize={14} aria-label={header}>
          <UIIcon src={Info} className={styles.quiet} />
        </IconButton>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={header} maxWidth={320}>
          <Title tagName="h3" size="small" weightVariant="emphasized">
            {header}
          </Title>
          <Popover.Body>
            <Text tagName="p" size="small">
              {why.reasoning}
            </Text>
          </Popover.Body>
          <div className={styles.badges}>
            {priorityLabel && (
              <Badge tone={tones[priorityLabel]}>
                {t(`daily_summary_reasoning_priority_${priorityLabel}`)}
              </Badge>
            )}
            {confidence !== undefined && (
              <Badge tone="subtle">
                {t('daily_summary_reasoning_confidence', { value: confidence })}
              </Badge>
            )}
            {signals.map((signal) => (
              <Badge key={signal} tone="subtle">
                {signalName(signal)}
              </Badge>
            ))}
          </div>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}

/** New ones may come any day: "waiting_for_customer" reads "waiting for customer". */
function signalName(signal: string): string {
  // Looks at own keys only: a signal called "constructor" would otherwise find the function that
  // objects inherit, and that would be taken for a message key.
  const key = Object.hasOwn(signalLabels, signal) && signalLabels[signal];
  // "stale" is in the table and gets its translated label; a signal outside it just has each
  // underscore turned into a space. This is no component or hook, so it asks i18n itself instead
  // of calling useTranslation.
  return key ? i18n.t(key) : signal.replaceAll('_', ' ');
}

/** For the head of a card. */
export function reasoningAction(reasoning: DailyBriefReasoning | undefined) {
  // A plain function rather than a component: without reasoning it returns undefined, so the frame
  // is given no action at all instead of an element that draws nothing.
  return reasoning && <CardReasoningButton reasoning={reasoning} />;
}
