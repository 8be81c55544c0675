/*
 * Stands in for an empty list with a drawing, texts that suit the filter and, for filters without
 * texts of their own, a button to make a stack. It reports an event when it appears and again when
 * the filter changes while it is shown.
 */
import { useEffect } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { stacksEmptyStateEvent } from '#ui/features/stacks/entry.ts';
import { StackPageFilter } from '../data/stack-filter.ts';
import { useStartNewStack } from '../new/use-start-new-stack.ts';
import { EmptyDrawing } from './empty-drawing.tsx';
import * as styles from './stacks-page.css.ts';

type Texts = readonly [title: PlainMessageKey, message: PlainMessageKey];

/**
 * An entry here does two things: it sets the texts and takes away the create button. A new filter
 * that should keep the button must stay out.
 */
const textsByFilter: Readonly<Record<number, Texts>> = {
  [StackPageFilter.archived]: [
    'archived_stacks_empty_state_title',
    'archived_stacks_empty_state_message',
  ],
  [StackPageFilter.sharedWithMe]: [
    'shared_stacks_empty_state_title',
    'shared_stacks_empty_state_message',
  ],
  [StackPageFilter.company]: [
    'company_stacks_empty_state_title',
    'company_stacks_empty_state_message',
  ],
};
/**
 * Serves whatever filter number has no entry above, also an unknown one.
 */
const otherTexts: Texts = ['all_stacks_empty_state_title', 'all_stacks_empty_state_message'];

export interface NoStacksStateProps {
  filter: number;
  /** The filters stay above, so that something else can be chosen. */
  isBelowFilters?: boolean;
}

/** In place of the stacks when there are none. */
export function NoStacksState({ filter, isBelowFilters = false }: NoStacksStateProps) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const startNewStack = useStartNewStack();
  // biome-ignore lint/correctness/useExhaustiveDependencies: each filter has an emptiness of its own.
  useEffect(() => {
    // The event doesn't carry the filter; going from one empty filter to another sends the same
    // event once more.
    const event = stacksEmptyStateEvent({
      veskActionSurface: 'stacks_page',
      actionSurfaceComponent: 'no_stacks',
      featureLine: 'stacks',
    });
    reportQepEvent(event);
  }, [filter, reportQepEvent]);
  // Undefined for a filter without an entry, although the record's type doesn't say so; the
  // fallback and the button below depend on that.
  const texts = textsByFilter[filter];
  const [titleKey, messageKey] = texts ?? otherTexts;
  return (
    <section className={styles.empty} data-is-below={isBelowFilters || undefined}>
      <EmptyDrawing />
      <h2 className={styles.headTitle}>{t(titleKey)}</h2>
      <p className={styles.emptyText}>{t(messageKey)}</p>
      {!texts && (
        <Button
          variant="primary"
          size="large"
          data-testid="CreateStack"
          onClick={() => startNewStack('no_stacks', 'stacks_page', true)}
        >
          {t('create_stack')}
        </Button>
      )}
    </section>
  );
}
