/*
 * Defines the errors for speech that can't be captured or transcribed and registers their classes
 * when the module loads, so an import for that effect alone is enough, as in `services.ts`. The
 * tests of the mesh expect a `MicrophoneAccessError` with its `errorType` even when another thread
 * threw it.
 */
import { registerErrorClass } from './errors.ts';

/** Why speech can't be captured, told apart wherever the error ends up. */

export type MicrophoneErrorType = 'permission_denied' | 'not_found' | 'not_available';

export class MicrophoneAccessError extends Error {
  static readonly errorName = 'MicrophoneAccessError';
  /**
   * Static fields are set from top to bottom, so `errorName` has to stand first.
   */
  static readonly id = MicrophoneAccessError.errorName;
  override readonly name = MicrophoneAccessError.errorName;
  readonly errorType: MicrophoneErrorType;

  constructor(errorType: MicrophoneErrorType, message?: string) {
    // `not_found` alone gives "No microphone device found"; an empty message is kept.
    super(message ?? MicrophoneAccessError.getDefaultMessage(errorType));
    this.errorType = errorType;
  }

  static getDefaultMessage(errorType: MicrophoneErrorType): string {
    switch (errorType) {
      case 'permission_denied':
        return 'Microphone access was denied';
      case 'not_found':
        return 'No microphone device found';
      case 'not_available':
        return 'Microphone access is not available';
    }
  }
}

export class AudioRecordingError extends Error {
  static readonly errorName = 'AudioRecordingError';
  static readonly id = AudioRecordingError.errorName;
  override readonly name = AudioRecordingError.errorName;

  constructor(message = 'Audio recording failed') {
    super(message);
  }
}

export class TranscriptionError extends Error {
  static readonly errorName = 'TranscriptionError';
  static readonly id = TranscriptionError.errorName;
  override readonly name = TranscriptionError.errorName;

  constructor(message = 'Failed to transcribe audio') {
    super(message);
  }
}

registerErrorClass(AudioRecordingError);
registerErrorClass(MicrophoneAccessError);
registerErrorClass(TranscriptionError);
