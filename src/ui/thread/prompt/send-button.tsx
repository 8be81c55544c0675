import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { holdDoubleClick } from '#ui/design/element/hold-double-click.ts';
import { ArrowUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import * as styles from './send-button.css.ts';

/** Sends what the user has written to the assistant. `sendOnEnter` does the same from the field. */
export function SendButton({
  label,
  isReady,
  isWaiting = false,
  onSend,
}: {
  label?: string | undefined;
  isReady: boolean;
  /** The message has been sent, and leaves when its files have been read. */
  isWaiting?: boolean;
  onSend: () => void;
}) {
  const { t } = useTranslation();
  return (
    <IconButton
      variant="primary"
      shape="circular"
      aria-label={label ?? t('send')}
      aria-busy={isWaiting}
      disabled={!isReady}
      className={isReady ? '' : styles.waiting}
      onClick={() => {
        // The button that stops the answer takes this place at once.
        holdDoubleClick();
        onSend();
      }}
    >
      {isWaiting ? (
        <Spinner size="xsmall" monochromatic aria-hidden />
      ) : (
        <UIIcon src={ArrowUp} width={18} height={18} />
      )}
    </IconButton>
  );
}
