/*
 * Shows what useCalendarEventActions yields for an event: an error text, a row of chips, or
 * nothing while both are absent. A click remembers the chosen action and opens a chat with its
 * prompt inside a transition. The remembered action and the pending flag together decide how each
 * chip looks.
 */
import { type RefObject, useState, useTransition } from 'react';
import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { useLaunchChat } from '#ui/features/chat/entry.ts';
import type { CalendarSmartAction } from './calendar-actions.ts';
import * as styles from './calendar-event-actions.css.ts';
import { useCalendarEventActions } from './use-calendar-event-actions.ts';

const log = tagged('CalendarActions');

export interface CalendarEventActionsProps {
  event: CalendarEvent;
  /** Nothing is asked for before this element has been in view. */
  observerRef: RefObject<Element | null>;
}

/** What the assistant could do for an event, a click each. Nothing until that is known. */
export function CalendarEventActions({ event, observerRef }: CalendarEventActionsProps) {
  const { actions, error } = useCalendarEventActions(event, observerRef);
  const launchChat = useLaunchChat();
  // Stays set after the chat has opened, so it means something only together with isExecuting.
  const [executed, setExecuted] = useState<CalendarSmartAction>();
  const [isExecuting, startTransition] = useTransition();

  function execute(action: CalendarSmartAction) {
    setExecuted(action);
    log.infoLocal('[CalendarActions] Opening chat for event:', event.title);
    // The callback returns what launchChat returns, so that React can keep the transition pending
    // if that is a promise.
    startTransition(() =>
      launchChat({
        ctaSource: 'one_click_ask_prompt',
        conversationType: 'Ask',
        message: action.params.prompt,
      }),
    );
  }

  // With three chips and the second clicked, the second shows the spinner while the first and
  // third are disabled.
  return (
    <>
      {error && (
        <Text role="alert" size="small" color="subtle">
          {error}
        </Text>
      )}
      {actions.length > 0 && (
        <div className={styles.actions}>
          {actions.map((action) => (
            <CalendarActionButton
              key={action.params.prompt}
              action={action}
              isExecuting={isExecuting && executed === action}
              disabled={isExecuting && executed !== action}
              onExecute={execute}
            />
          ))}
        </div>
      )}
    </>
  );
}

export interface CalendarActionButtonProps {
  action: CalendarSmartAction;
  /**
   * The parent derives this and isExecuting from opposite comparisons, so they are not both true
   * for one chip.
   */
  disabled: boolean;
  isExecuting: boolean;
  onExecute: (action: CalendarSmartAction) => void;
}

export function CalendarActionButton({
  action,
  disabled,
  isExecuting,
  onExecute,
}: CalendarActionButtonProps) {
  return (
    <Chip
      size="small"
      disabled={disabled}
      onClick={(event) => {
        // The row isn't meant.
        event.stopPropagation();
        // Hands over the same object it was given, because the parent finds the running chip by
        // identity.
        onExecute(action);
      }}
    >
      {isExecuting && (
        <Chip.IconAccessory>
          <Spinner size="small" aria-valuetext="Loading" />
        </Chip.IconAccessory>
      )}
      <Chip.Content>{action.label}</Chip.Content>
    </Chip>
  );
}
