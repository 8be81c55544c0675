import type { Observable } from 'rxjs';
import type { StackItem, SuggestedStack } from '#api/records/stack.ts';
import type { RouteResult } from '#api/route-table.ts';

export interface AutoStackSuggestions {
  isLoading: boolean;
  autoStacks: SuggestedStack[];
}

/** Stacks that the cloud proposes to the user, and links for those that exist. In the main process. */
export interface StackSuggestionsService {
  /** Without those that the user dismissed; now and after each change. */
  autoStackSuggestions(): Observable<AutoStackSuggestions>;
  refreshStackSuggestions(): Promise<void>;
  /** Hides it, and others of the same name, on this device. */
  dismissStackSuggestion(suggestion: SuggestedStack): Promise<void>;
  getContentSuggestions(
    stackName: string,
    items: StackItem[],
    /** 0.01 when absent. Between 0 and 1. */
    scoreThreshold?: number,
    /** How many documents the cloud compares: 20 when absent. */
    maxCandidates?: number,
    /** How many of them it answers: 50 when absent. */
    maxSuggestions?: number,
  ): Promise<RouteResult<'stacksGetContentSuggestions'>>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'stack-suggestions': StackSuggestionsService;
  }
}
