import type { PersonHandler } from '#ui/features/results/entry.ts';
import type { PageResult } from '../driver/page-result.ts';

/** What can be done with each result of the page. What is absent isn't offered. */
export interface ResultHandlers {
  onLaunch: (result: PageResult, method: 'click' | 'enter') => void;
  onShown?: ((result: PageResult) => void) | undefined;
  onCopy?: ((result: PageResult) => void) | undefined;
  onAddToStack?: ((result: PageResult) => void) | undefined;
  onSummarize?: ((result: PageResult) => void) | undefined;
  onPreview?: ((result: PageResult) => void) | undefined;
  onClickPerson?: PersonHandler | undefined;
}
