import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import * as card from '../cards/stack-grid-card.css.ts';
import * as row from '../cards/stack-list-row.css.ts';
import * as styles from './stacks-page.css.ts';

/** As high as what will stand there. */
export function StacksPageSkeleton() {
  const { t } = useTranslation();
  return (
    <div className={styles.page} aria-busy="true">
      <div role="status" className={visuallyHidden}>
        {t('loading')}
      </div>
      <div aria-hidden="true">
        <div className={styles.head}>
          <Skeleton.Box width={112} height={14} />
        </div>
        <div className={styles.grid}>
          {[1, 2, 3].map((key) => (
            <CardSkeleton key={key} />
          ))}
        </div>
        <div className={styles.bar}>
          <Skeleton.Box width={380} height={24} withBorderRadius="circular" />
        </div>
        <div className={styles.list}>
          {[210, 150, 260, 180, 230].map((width) => (
            <div key={width} className={row.row}>
              <Skeleton.Box width={32} height={32} withBorderRadius="medium" />
              <span className={row.text} style={{ gap: 8 }}>
                <Skeleton.Box width={width} height={12} />
                <Skeleton.Box width={120} height={8} />
              </span>
            </div>
          ))}
        </div>
      </div>
    </div>
  );
}

function CardSkeleton() {
  return (
    <div className={card.card}>
      <div className={card.strip}>
        <Skeleton.Box width={40} height={40} withBorderRadius="large" />
      </div>
      <div className={card.content}>
        <Skeleton.Box width={150} height={12} />
        <span className={card.meta}>
          <Skeleton.Box width={104} height={10} />
        </span>
        <span className={card.access}>
          <Skeleton.Box width={52} height={20} withBorderRadius="circular" />
        </span>
      </div>
    </div>
  );
}
