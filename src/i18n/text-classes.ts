/** On text that no language changes: language names, key caps, names of apps. */
export const unlocalizableString = 'unlocalizableString';

/** On what users wrote or who they are: a session recording masks it. */
export const redactRecordingClassName = 'meticulous-redact-recording';
