/** A stretch of spoken words. */
export interface Transcript {
  startTimeSeconds: number;
  endTimeSeconds: number;
  text: string;
  /** Whether it comes from the user's cloud folder or from the search. */
  source: 'previews' | 'nzq';
}

/** What is said in videos and recordings. */
export interface TranscriptsService {
  /** The transcript of a file in the user's cloud folder. */
  fetchTranscript(fileId: string): Promise<Transcript[]>;
  /** The transcript of a search result. */
  fetchTranscriptFromNzq(resultUuid: string): Promise<Transcript[]>;
}

declare module '#mesh/services.ts' {
  interface Services {
    transcripts: TranscriptsService;
  }
}
