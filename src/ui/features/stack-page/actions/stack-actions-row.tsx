import { useTranslation } from '#i18n/use-translation.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import { AddToStackMenu } from './add-to-stack-menu.tsx';
import { SectionViewMenu } from './section-view-menu.tsx';
import * as styles from './stack-actions-row.css.ts';

/** Below the header: what can be added to the stack, and how it shows its items. */
export function StackActionsRow() {
  const { t } = useTranslation();
  const { stack, mayEdit, isPublicPreview } = useStackPage();
  const hasViews = Boolean(stack?.namespace_id) && !isPublicPreview;
  if (!mayEdit && !hasViews) return null;
  return (
    <div role="toolbar" aria-label={t('more_actions_button')} className={styles.row}>
      {mayEdit && <AddToStackMenu />}
      {hasViews && <SectionViewMenu />}
    </div>
  );
}
