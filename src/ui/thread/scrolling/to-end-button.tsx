/*
 * Draws the arrow button that leads back to the end, in a strip that floats over the messages. It
 * keeps no state: whoever renders it decides when it is there and does the scrolling in `onClick`.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ArrowDown } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import * as styles from './to-end-button.css.ts';

/** For who has scrolled far up. */
export function ToEndButton({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation();
  return (
    <div className={styles.place}>
      <IconButton
        shape="circular"
        variant="transparent"
        aria-label={t('cowork_scroll_to_bottom')}
        className={styles.button}
        onClick={onClick}
      >
        <UIIcon src={ArrowDown} size="small" />
      </IconButton>
    </div>
  );
}
