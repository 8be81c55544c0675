/*
 * Shows a button that opens a popover with a suggested description, which the user can take or
 * have written anew. Opening asks the suggestion hook for a text, and the hook's state decides
 * between spinner, text and the empty message. Taking the text hands it to onAccept, and only a
 * success closes the popover and makes the hook forget the text. While a cooldown runs, the
 * regenerate button is off and sits in a tooltip that tells when it ends.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Refresh, Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { daysFromToday, formatTimeOfDay } from '#ui/features/results/entry.ts';
import * as styles from './stack-description-suggestion-popover.css.ts';
import { useStackDescriptionSuggestion } from './use-stack-description-suggestion.ts';

/** Offers a description that the assistant has written. Nothing is stored until the user takes it. */
export function StackDescriptionSuggestionPopover({
  onAccept,
}: {
  /** Stores the text as the description, and answers whether that went well. */
  onAccept: (text: string) => Promise<boolean>;
}) {
  const { t } = useTranslation();
  const suggestion = useStackDescriptionSuggestion();
  const [isOpen, setIsOpen] = useState(false);
  const [isAccepting, setIsAccepting] = useState(false);
  // The expiry picks the tooltip's text: a day difference above 0 gives the one for tomorrow, and
  // 0 the one for today, both with the time of day.
  const {
    text,
    isGenerating,
    canRegenerate,
    regenerationCooldownExpiresAt: expiresAt,
  } = suggestion;
  // An open popover stays even if the stack has nothing readable any more, for example when its
  // last item goes while the user reads the text. Closed, the whole button disappears.
  if (!suggestion.isAvailable && !isOpen) return null;

  async function accept() {
    // Without a text there is nothing to store, and a second call during a running one would store
    // it twice.
    if (!text || isAccepting) return;
    setIsAccepting(true);
    const isAccepted = await onAccept(text);
    setIsAccepting(false);
    // After a refusal the popover stays open with its text, so the user can try again.
    if (!isAccepted) return;
    setIsOpen(false);
    // Comes last, because forgetting drops the text from the hook's state. The next opening then
    // starts without it.
    suggestion.forget();
  }

  // Both buttons are off while a text is being written or stored, so the text can't change under
  // an acceptance that is under way.
  const isLocked = isGenerating || isAccepting;
  // Made once for two places: bare in the row, or inside the tooltip's focusable span during a
  // cooldown.
  const regenerate = (
    <Button
      variant="transparent"
      hasUnderline={false}
      iconSize={14}
      disabled={isLocked || !canRegenerate}
      withIconStart={<UIIcon src={Refresh} />}
      onClick={suggestion.regenerate}
    >
      {t('stack_description_suggestion_regenerate')}
    </Button>
  );
  return (
    <Popover
      open={isOpen}
      onToggle={(next) => {
        setIsOpen(next);
        // Only opening asks for a text. Closing doesn't stop one that is being written, so it can
        // still arrive in the closed popover's state.
        if (next) suggestion.open();
      }}
      placement="bottom-start"
      closeOnOutsideClick
      spacing="large"
      withMotion={popoverMotion}
    >
      <Tooltip
        title={t('stack_description_suggestion_trigger_tooltip')}
        isDisabled={isOpen}
        // The button's name says the same.
        ariaDescription=""
      >
        <span>
          <Popover.Trigger asChild>
            <IconButton
              variant="borderless"
              size="small"
              iconSize={14}
              aria-label={t('stack_description_suggestion_trigger_label')}
            >
              <UIIcon src={Sparkles} />
            </IconButton>
          </Popover.Trigger>
        </span>
      </Tooltip>
      <Popover.Overlay>
        <Popover.Content aria-label={t('stack_description_suggestion_title')} maxWidth={460}>
          <Popover.Body>
            <div className={styles.suggestion}>
              <h2 className={styles.title}>{t('stack_description_suggestion_title')}</h2>
              <div className={styles.text} aria-live="polite">
                {isGenerating && !text ? (
                  <Spinner size="small" aria-valuetext={t('loading')} />
                ) : (
                  text || t('stack_description_suggestion_empty')
                )}
              </div>
              <div className={styles.actions}>
                {!isLocked && !canRegenerate && expiresAt ? (
                  <Tooltip
                    title={t(
                      daysFromToday(expiresAt) > 0
                        ? 'stack_description_suggestion_cooldown_tomorrow'
                        : 'stack_description_suggestion_regenerate_cooldown_tooltip',
                      { time: formatTimeOfDay(expiresAt) },
                    )}
                  >
                    {/* A button that is off tells nothing by itself. */}
                    {/* biome-ignore lint/a11y/noNoninteractiveTabindex: or the keyboard never learns why */}
                    <span tabIndex={0}>{regenerate}</span>
                  </Tooltip>
                ) : (
                  regenerate
                )}
                <Button
                  variant="primary"
                  disabled={isLocked || !text}
                  isLoading={isAccepting}
                  onClick={() => void accept()}
                >
                  {t('stack_description_suggestion_accept')}
                </Button>
              </div>
            </div>
          </Popover.Body>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
