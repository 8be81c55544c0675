/**
 * Gives microphone failures one of three types that callers can choose a message by.
 * toDictationError sorts browser errors by name and keeps the original as the cause; other errors,
 * a DictationError among them, pass through as the same object.
 */
export type DictationErrorType = 'permission_denied' | 'not_available' | 'not_found';

const messages: Record<DictationErrorType, string> = {
  permission_denied: 'The microphone may not be used',
  not_available: 'getUserMedia is not available',
  not_found: 'There is no microphone',
};

/** Why the microphone can't be used. */
export class DictationError extends Error {
  override name = 'DictationError';
  readonly errorType: DictationErrorType;

  constructor(errorType: DictationErrorType, options?: ErrorOptions) {
    super(messages[errorType], options);
    this.errorType = errorType;
  }
}

/** The browser tells by names what is wrong. */
export function toDictationError(error: Error): Error {
  if (error.name === 'NotAllowedError') {
    return new DictationError('permission_denied', { cause: error });
  }
  if (error.name === 'NotFoundError') return new DictationError('not_found', { cause: error });
  return error;
}
