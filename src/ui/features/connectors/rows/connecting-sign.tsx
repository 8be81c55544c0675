import { useTranslation } from '#i18n/use-translation.ts';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { useGiveUp } from '../connect/browser-sign-ins.ts';
import { typeOfEntry } from '../model/connection-info.ts';
import type { Connector } from '../model/connector-records.ts';
import { RoundButton } from './action-signs.tsx';
import * as styles from './rows.css.ts';
import { useKeptFocus } from './use-kept-focus.ts';

/** The app is being connected. While the user is in the browser, whose page they may have closed, they can give up. */
export function ConnectingSign({ connector }: { connector: Connector }) {
  const { t } = useTranslation();
  const giveUp = useGiveUp(connector);
  const keptFocus = useKeptFocus(typeOfEntry(connector) ?? '');
  return (
    <span className={styles.connecting} {...keptFocus}>
      <Spinner
        size={giveUp ? 'medium' : 'small'}
        aria-valuetext={t('loading')}
        className={giveUp && styles.aroundButton}
      />
      {giveUp && (
        <RoundButton variant="transparent" label={t('cancel')} sign={Close} onClick={giveUp} />
      )}
    </span>
  );
}
