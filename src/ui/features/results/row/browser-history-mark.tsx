import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { BrowserHistoryIcon } from '../icons/browser-history-icon.tsx';
import * as styles from './row.css.ts';

/** Beside the title of a page that only this machine knows: the user has visited it. */
export function BrowserHistoryMark() {
  const { t } = useTranslation();
  const text = t('browser_history_filter_title');
  return (
    <Tooltip title={text} ariaDescription="">
      <span className={styles.historyMark}>
        <BrowserHistoryIcon size={14} />
        <span className={visuallyHidden}>{text}</span>
      </span>
    </Tooltip>
  );
}
