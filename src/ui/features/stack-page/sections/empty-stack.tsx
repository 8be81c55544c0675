import { useTranslation } from '#i18n/use-translation.ts';
import { Link } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { StackPromptField } from '#ui/features/stack-adding/entry.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './empty-stack.css.ts';

/** In a stack without anything: what it is for. */
export function EmptyStack() {
  const { t } = useTranslation();
  const { shareId } = useStackPage();
  return (
    <div className={styles.place}>
      <UIIcon src={Link} width={22} height={22} />
      <p className={styles.text}>{t('add_a_new_stack_tutorial_text')}</p>
      {!shareId && <StackPromptField />}
    </div>
  );
}
