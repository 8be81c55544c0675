/*
 * Draws a still outline of a stack's page while its data is on the way. It borrows the bar, cover,
 * frame, title and column styles of the real page, so a change to those moves the placeholder
 * along with it. The shapes are hidden from assistive technology, which gets a visually hidden
 * status text instead.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { bar } from '../bar/stack-nav-bar.css.ts';
import { cover } from '../header/cover.css.ts';
import { frame } from '../header/icon-editor.css.ts';
import { title } from '../header/stack-header.css.ts';
import { body, column } from '../page/stack-detail-page.css.ts';
import * as styles from './stack-loading.css.ts';

/** In the place of a stack's page until that has come. Nothing moves then. */
export function StackLoading() {
  // Needed for the status text alone. The widths of the five rows below also serve as their keys,
  // so they have to stay different from each other.
  const { t } = useTranslation();
  return (
    <div>
      <div role="status" className={visuallyHidden}>
        {t('loading')}
      </div>
      <div className={bar} />
      <div className={body} aria-hidden="true">
        <div className={cover} data-is-plain />
        <div className={column}>
          <span className={frame}>
            <Skeleton.Box
              width={64}
              height={64}
              withBorderRadius="xlarge"
              className={styles.sign}
            />
          </span>
          <div className={title}>
            <Skeleton.Box width={280} height={20} className={styles.line} />
          </div>
          <Skeleton.Box width={330} height={10} className={styles.text} />
          <div className={styles.actions} />
          {[220, 280, 190, 250, 230].map((width) => (
            <div key={width} className={styles.row}>
              <Skeleton.Box
                width={32}
                height={32}
                withBorderRadius="small"
                className={styles.icon}
              />
              <span className={styles.texts}>
                <Skeleton.Box width={width} height={10} />
                <Skeleton.Box width={140} height={8} />
              </span>
            </div>
          ))}
        </div>
      </div>
    </div>
  );
}
