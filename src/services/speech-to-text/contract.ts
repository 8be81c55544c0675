export interface TranscriptionOptions {
  /** "pcm", "webm", …: by default what the media type says. */
  audioFormat?: string;
  /** Leaves out what isn't speech; by default the cloud decides. */
  vadFilter?: boolean;
}

/** Turns what the user says into text. */
export interface SpeechToTextService {
  /** @param audioData bytes, or Base64. */
  transcribe(
    audioData: Uint8Array | string,
    mimeType: string,
    options?: TranscriptionOptions,
  ): Promise<{ transcription: string }>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'speech-to-text': SpeechToTextService;
  }
}
