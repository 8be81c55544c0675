import { useMemo, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { canEditStack } from '#stack-model/stack.ts';
import {
  CurrentStackShareIdContext,
  StackItemCacheCompletion,
  useCurrentStack,
} from '#ui/features/stacks/entry.ts';
import { StackActionsRow } from '../actions/stack-actions-row.tsx';
import { StackHeader } from '../header/stack-header.tsx';
import { SelectionBar } from '../items/selection-bar.tsx';
import { StackSections } from '../sections/stack-sections.tsx';
import * as styles from './stack-detail-page.css.ts';
import { StackPageContext } from './stack-page-context.ts';

export interface StackDetailPageProps {
  shareId: string;
  /** Shown until the page has the stack itself. */
  initialStack?: Stack;
  isPublicPreview?: boolean;
}

/** The page of a stack: cover, title, sections and their items. */
export function StackDetailPage(props: StackDetailPageProps) {
  return (
    <CurrentStackShareIdContext value={props.shareId}>
      <Body {...props} />
    </CurrentStackShareIdContext>
  );
}

function Body({ shareId, initialStack, isPublicPreview = false }: StackDetailPageProps) {
  const current = useCurrentStack();
  const stack = current ?? initialStack;
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const mayEdit = canEditStack(stack) && !isPublicPreview;
  const facts = useMemo(
    () => ({ stack, shareId, mayEdit, isPublicPreview, scroller }),
    [stack, shareId, mayEdit, isPublicPreview, scroller],
  );
  return (
    <StackPageContext value={facts}>
      <div className={styles.page}>
        <div className={styles.main}>
          <div ref={setScroller} className={styles.scroller}>
            <div className={styles.body}>
              <StackHeader />
              <div className={styles.column}>
                <StackActionsRow />
                <StackSections />
                <StackItemCacheCompletion stackSharingId={shareId} />
              </div>
            </div>
          </div>
          <SelectionBar />
        </div>
      </div>
    </StackPageContext>
  );
}
