/** How a change of a section has ended. "blocked": nothing was sent. */
export type SectionResult =
  | { status: 'succeeded' }
  | { status: 'blocked'; reason: 'invalid-section' | 'cache-incomplete' | 'operation-active' }
  /** "refresh": the cloud has done it, but the page doesn't have the stack as it is now. */
  | { status: 'failed'; reason: 'request' | 'refresh'; error?: unknown };
