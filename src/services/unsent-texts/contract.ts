/** What is in a field, and what has left it. */
export interface UnsentText {
  written: string;
  /** On its way when the record was made. It may have arrived since. */
  sent: string;
  /** What stood in the field when the user began to write, where that is changed and not sent. */
  begunWith?: string | undefined;
}

export interface FoundText extends UnsentText {
  fieldId: string;
}

/**
 * What users have begun to write to somebody, and not sent. Runs in the main process, so that it outlasts the
 * windows. Pages use it by `keepUnsentText`.
 */
export interface UnsentTextsService {
  /** Both are empty when there is nothing. */
  readText(fieldId: string): Promise<UnsentText>;
  /** What is left in all fields whose ids begin so. */
  findTexts(beginning: string): Promise<FoundText[]>;
  /** Resolves when the texts are on the disk. Empty ones leave nothing. */
  keepText(fieldId: string, text: UnsentText): Promise<void>;
  /**
   * What fields are named after has other ids from now on, given by the former ones: their texts go along. Who
   * still names a field by a former id means the same one.
   */
  followIds(ids: Readonly<Record<string, string>>): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'unsent-texts': UnsentTextsService;
  }
}
