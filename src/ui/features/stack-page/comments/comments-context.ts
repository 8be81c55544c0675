import { createContext, useContext } from 'react';
import type { CommentThreads } from './use-comment-threads.ts';

/** The comments on the page's stack, for everything that shows how many there are. */
export const CommentsContext = createContext<CommentThreads>({
  threads: [],
  threadOf: () => undefined,
});

export function useComments(): CommentThreads {
  return useContext(CommentsContext);
}
