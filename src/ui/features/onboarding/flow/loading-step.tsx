/*
 * Fills the window with the header and two placeholder bars while the account or the plan is
 * awaited.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as frame from '../frame/onboarding-step-layout.css.ts';
import { ProductHeader } from '../frame/onboarding-step-layout.tsx';
import * as styles from './loading-step.css.ts';

/** The frame of the steps, until it is known which they are. */
export function LoadingStep() {
  const { t } = useTranslation();
  // The status text is out of sight but read out by screen readers; the bars are the reverse,
  // visible but hidden from them.
  return (
    <div className={frame.page}>
      <ProductHeader />
      <div role="status" className={visuallyHidden}>
        {t('loading')}
      </div>
      <div className={styles.shapes} aria-hidden="true">
        <Skeleton.Box height={28} width={320} />
        <Skeleton.Box height={16} width={240} />
      </div>
    </div>
  );
}
