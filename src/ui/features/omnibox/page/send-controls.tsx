import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { ArrowUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Keycap } from '#ui/design/keycap/keycap.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import type { Omnibox } from '../use-omnibox.ts';
import * as styles from './send-controls.css.ts';

interface SendControlsProps extends Pick<OmniboxSendButtonsProps, 'microphone' | 'isDisabled'> {
  omnibox: Omnibox;
  isDictating?: boolean | undefined;
}

/** At the end of the field: the key that leads there, and once something is typed what sends it. */
export function SendControls({
  omnibox,
  microphone,
  isDictating = false,
  isDisabled = false,
}: SendControlsProps) {
  const { typeahead, surface, selected } = omnibox;
  const isChat = selected?.type === 'ask-user-query' || omnibox.hasAttachments;
  const { t } = useTranslation();
  const hasText = typeahead.text.trim() !== '';
  // Commands such as "/g" go nowhere but where their row says. Without a row it is only a text.
  const hasRow = !typeahead.isAnswered || omnibox.results.length > 0;
  const isCommand = typeahead.text.startsWith('/') && hasRow;
  if (surface.isChatForward && (hasText || microphone)) {
    return (
      <OmniboxSendButtons
        query={typeahead.text}
        onSend={omnibox.send}
        showSendButton={!isCommand}
        hasPendingUploads={omnibox.hasPendingUploads}
        microphone={microphone}
        isDictating={isDictating}
        isDisabled={isDisabled}
        primaryActionLabel={
          surface.hasKeystrokeIntent
            ? t(isChat ? 'omnibox_submit_chat' : 'omnibox_submit_search')
            : undefined
        }
      />
    );
  }
  const clear = () => {
    omnibox.changeText('');
    omnibox.inputRef.current?.focus();
  };
  return (
    <>
      {microphone}
      {hasText && (
        <IconButton
          variant="borderless"
          size="small"
          aria-label={t('clear_search')}
          onClick={clear}
        >
          <UIIcon src={Close} size="small" />
        </IconButton>
      )}
      {!hasText && !microphone && (
        <Keycap symbol="/" size="xsmall" variant="opacity" className={styles.key} />
      )}
    </>
  );
}

export interface OmniboxSendButtonsProps {
  query: string;
  onSend: () => void;
  /** The button for dictation, where that is possible. It stays alone while there is nothing to send. */
  microphone?: ReactNode;
  isDictating?: boolean;
  showSendButton?: boolean;
  hasPendingUploads?: boolean;
  isDisabled?: boolean;
  /** Says what sending does; without it the button has only its sign. */
  primaryActionLabel?: string | undefined;
}

/** Sends what is typed, or takes it down. For every field that has the assistant behind it. */
export function OmniboxSendButtons({
  query,
  onSend,
  microphone,
  isDictating = false,
  showSendButton = true,
  hasPendingUploads = false,
  isDisabled = false,
  primaryActionLabel,
}: OmniboxSendButtonsProps) {
  const { t } = useTranslation();
  const canSend = query.trim() !== '' && !hasPendingUploads && !isDisabled;
  const hasSendButton = showSendButton && !isDictating && (canSend || !microphone);
  const sign = <UIIcon src={ArrowUp} width={18} height={18} />;
  return (
    <>
      {microphone}
      {hasSendButton &&
        (primaryActionLabel ? (
          <Button
            variant="primary"
            disabled={!canSend}
            onClick={onSend}
            className={styles.labelled}
            withIconStart={sign}
          >
            {primaryActionLabel}
          </Button>
        ) : (
          <Tooltip title={t('send')}>
            <IconButton
              variant="primary"
              shape="circular"
              aria-label={t('send')}
              disabled={!canSend}
              onClick={onSend}
            >
              {sign}
            </IconButton>
          </Tooltip>
        ))}
    </>
  );
}
