import { useEffect, useState } from 'react';
import { useNavigation } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { ProgressBar } from '#ui/design/progress/progress-bar.tsx';
import * as styles from './page-to-come.css.ts';

/** Milliseconds. What comes sooner needs no sign, which would only flash up. */
const patience = 250;

/** Says that a page has been opened whose code is still to come: until then the last page stays. */
export function PageToCome() {
  const { state } = useNavigation();
  return state === 'idle' ? null : <LateSign />;
}

function LateSign() {
  const { t } = useTranslation();
  const [isLate, setIsLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setIsLate(true), patience);
    return () => clearTimeout(timer);
  }, []);
  if (!isLate) return null;
  return (
    <div className={styles.place}>
      <ProgressBar isIndeterminate aria-valuetext={t('loading')} />
    </div>
  );
}
