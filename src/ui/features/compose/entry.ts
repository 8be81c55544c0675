/**
 * Writing with the assistant: what other features need of the user's sessions, templates and tones.
 */

export type { AssistTemplates, ComposeSessions, ComposeVoices } from './stores/store-types.ts';
