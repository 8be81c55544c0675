/**
 * Writing with the assistant: what other features need of the user's sessions, templates and tones.
 * The lists are the same wherever they are read, and stay loaded as long as the page.
 *
 * A session has its page at "/compose/ID"; "/compose/new" begins one.
 */

export { getTemplateRewriteMessage, getToneRewriteMessage } from './session/rewrite-requests.ts';
export { getComposeSessionTitle } from './session/session-title.ts';
export {
  type AssistTemplates,
  type ComposeSessions,
  type ComposeVoices,
  rememberUsed,
  useAssistTemplates,
  useComposeSessions,
  useComposeVoices,
  useSharedListState,
} from './stores/compose-stores.ts';
export { withKept } from './stores/with-kept.ts';
export { TemplateChips, type TemplateChipsProps } from './templates/template-chips.tsx';
export { ToneChips } from './tones/tone-chips.tsx';
export { draftVersionsOf, type WrittenDraft } from './versions/draft-versions.ts';
export { useHasDraftVersions, VersionOfAnswer } from './versions/version-of-answer.tsx';
