import type { Observable } from 'rxjs';

/** What the user has written into a stack while the cloud was away, which has refused it since. */
export interface RefusedText {
  id: string;
  text: string;
}

/**
 * Keeps what would be lost when the cloud refuses it late: the user may no longer change the stack by then, or
 * even see it. Runs in the main process.
 */
export interface StackRefusedTextsService {
  /** Resolves when it is on the disk. Nothing is kept of an empty text. */
  noteRefusedText(text: string): Promise<void>;
  /**
   * For a stack that was taken away from the user: what they have begun to write there has no field any more.
   * Resolves when it is kept here.
   */
  keepUnsentTexts(shareId: string): Promise<void>;
  /** All of them first, then again after each change. */
  observeRefusedTexts(): Observable<readonly RefusedText[]>;
  dismissRefusedText(id: string): Promise<void>;
  /** Answers how many there are: they end with the sign-in, and the cloud won't ever take them. */
  sendUnsent(): Promise<number>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'stack-refused-texts': StackRefusedTextsService;
  }
}
