import { type ComponentProps, type ReactNode, useContext } from 'react';
import type { SourceActions as Actions, AnswerSource } from '#ui/features/stack-adding/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { AnswerHandlersContext } from '../actions/answer-handlers.ts';
import * as styles from './source-card-actions.css.ts';

/** What it can do is large, and few answers are worked with. */
const SourceActions = latePart<ComponentProps<typeof Actions>>(
  async () => (await import('#ui/features/stack-adding/entry.ts')).SourceActions,
);

export interface WithSourceActionsProps {
  source: AnswerSource | undefined;
  isImage?: boolean;
  /** The card of the source, which the actions lie on. */
  children: ReactNode;
}

/** Lets users copy the link of a source, and keep it in a stack, where it is shown. */
export function WithSourceActions({ source, isImage, children }: WithSourceActionsProps) {
  const { conversationId } = useContext(AnswerHandlersContext);
  if (!source?.url) return children;
  return (
    <div className={styles.card}>
      {children}
      <SourceActions source={source} isImage={isImage ?? false} conversationId={conversationId} />
    </div>
  );
}
