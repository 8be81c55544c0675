import { useContext, useSyncExternalStore } from 'react';
import { UNSAFE_DataRouterContext, useLocation } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { ProgressBar } from '#ui/design/progress/progress-bar.tsx';
import * as styles from './page-to-come.css.ts';

/** Says that a page has been opened which is still to come: until then the last one stays. */
export function PageToCome() {
  const { t } = useTranslation();
  if (!useIsPageComing()) return null;
  return <ProgressBar isIndeterminate aria-valuetext={t('loading')} className={styles.sign} />;
}

/** Sooner than `useNavigation`, which tells of it only when the window has time. */
function useIsPageComing(): boolean {
  const router = useContext(UNSAFE_DataRouterContext)?.router;
  const { key } = useLocation();
  return useSyncExternalStore(
    router?.subscribe ?? subscribeToNothing,
    () =>
      router !== undefined &&
      (router.state.navigation.state !== 'idle' || router.state.location.key !== key),
  );
}

const subscribeToNothing = () => () => {};
