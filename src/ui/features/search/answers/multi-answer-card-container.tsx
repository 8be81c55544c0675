import type { ReactNode, Ref } from 'react';
import { MultiAnswerCardContainerNarrow } from './multi-answer-card-narrow.tsx';
import { MultiAnswerCardContainerWide } from './multi-answer-card-wide.tsx';
import type { AnswerLoadingState } from './use-answer-conversation.ts';

/** Narrow ones fill a small window, and grow with their answer. */
export type AnswerCardVariant = 'narrow' | 'wide';

export interface AnswerCardContainerProps {
  loadingState: AnswerLoadingState;
  title: string;
  titleAccessory: ReactNode;
  answer: ReactNode;
  followUps: ReactNode;
  /** The element whose height is measured. */
  contentRef: Ref<HTMLDivElement>;
  /** Pixels that the answer takes. */
  contentHeight: number;
  /** The questions that may follow stand beside the answer. */
  isBeside: boolean;
  reportSeeMore: (kind: 'shown' | 'clicked') => void;
}

export function MultiAnswerCardContainer({
  variant,
  ...card
}: AnswerCardContainerProps & { variant: AnswerCardVariant }) {
  switch (variant) {
    case 'narrow':
      return <MultiAnswerCardContainerNarrow {...card} />;
    case 'wide':
      return <MultiAnswerCardContainerWide {...card} />;
    default:
      throw new Error(`Invalid variant: ${variant satisfies never}`);
  }
}
