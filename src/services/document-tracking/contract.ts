import type { Observable } from 'rxjs';

/** Something that the search knows, by its id there. */
export interface TrackedDocument {
  documentKey: string;
}

export interface DocumentChangeState {
  /** Whether the document has another text than when the user last saw it. */
  hasNew: boolean;
  /** The version that the user has seen, and the newest one. */
  oldVersion: string;
  newVersion: string;
}

export type SummaryVote = 'up' | 'down';

/** What has changed, as far as it is told. */
export interface ChangeSummaryChunk {
  /** Markdown: the whole text so far. */
  text: string;
  oldVersion: string;
  newVersion: string;
  newContentHash: string;
  /** What the user has said about the same summary before. */
  reviewVote?: SummaryVote;
}

/**
 * Notices when documents change that the user has on screen again and again, and what has changed in
 * them. Keeps their texts on this machine until the user signs out. In the main process.
 */
export interface DocumentTrackingService {
  /** Follows documents from now on. Those that are new here count as seen the way they are. */
  ensureTracked(documents: readonly TrackedDocument[]): Promise<void>;
  /** The user sees its name: it is looked up from time to time, as long as somebody follows it. */
  reportActive(documentKey: string): Promise<void>;
  reportInactive(documentKey: string): Promise<void>;
  /** Undefined for a document that nothing is known of. */
  followChangeState(documentKey: string): Observable<DocumentChangeState | undefined>;

  canSummarizeChanges(documentKey: string): Promise<boolean>;
  /** Fails when the assistant does. */
  generateSummary(documentKey: string): Observable<ChangeSummaryChunk>;
  submitSummaryReview(
    documentKey: string,
    oldVersion: string,
    newVersion: string,
    vote: SummaryVote,
  ): Promise<void>;

  /** Marks a version as seen. What has changed since stays new. */
  markVersionAsSeen(documentKey: string, newVersion: string, newContentHash: string): Promise<void>;
  markDocumentAsSeen(documentKey: string): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'document-tracking': DocumentTrackingService;
  }
}
