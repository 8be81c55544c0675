/*
 * Shows the notice that a stack doesn't exist, with a button that leads to the list of all stacks.
 * It looks nothing up itself: the stack page renders it once loading has failed for good and
 * access wasn't refused. The share id it is given goes into the log and isn't shown.
 */
import { useEffect } from 'react';
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { useStackRoutes } from '#ui/features/stacks/entry.ts';
import * as styles from './route.css.ts';

const log = tagged('StackPage');

/** There is no such stack, or none any more. */
export function StackNotFound({ shareId }: { shareId: string }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const { stacks } = useStackRoutes();
  // An effect keyed by the id, so that rendering again for the same stack doesn't repeat the
  // warning.
  useEffect(() => log.warnRemoteNoPii(`Stack not found: shareId=${shareId}`), [shareId]);
  return (
    <section className={styles.notice}>
      <span className={styles.sign}>
        <UIIcon src={Stack} width={24} height={24} />
      </span>
      <Title tagName="h1" size="small" weightVariant="emphasized">
        {t('not_found')}
      </Title>
      <Button variant="outline" onClick={() => navigate(stacks())}>
        {t('all_stacks')}
      </Button>
    </section>
  );
}
