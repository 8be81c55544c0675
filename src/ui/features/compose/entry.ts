/**
 * Writing with the assistant: what other features need of the user's sessions, templates and tones.
 * The lists are the same wherever they are read, and stay loaded as long as the page.
 */

export {
  type AssistTemplates,
  type ComposeSessions,
  type ComposeVoices,
  useAssistTemplates,
  useComposeSessions,
  useComposeVoices,
} from './stores/compose-stores.ts';
