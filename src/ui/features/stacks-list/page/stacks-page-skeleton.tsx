/*
 * Draws grey shapes in the places of the heading, cards, action bar and rows while the list loads.
 * It takes its classes from the page's own styles, so a change to those spacings moves both alike.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { CardSkeleton } from '../cards/card-skeleton.tsx';
import * as row from '../cards/stack-list-row.css.ts';
import * as styles from './stacks-page.css.ts';

/** The skeleton is as high as the page that will stand there. */
export function StacksPageSkeleton() {
  const { t } = useTranslation();
  // Screen readers get the status text alone, as the shapes are hidden from them. In the rows the
  // width is also the React key, so the five numbers have to differ from one another.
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
