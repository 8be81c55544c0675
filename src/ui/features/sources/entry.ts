/** What users give the assistant to read: documents, links, files and open pages. */

// Beside the field that a question is written in

export { AddSourceButton } from './chat/add-source-button.tsx';
export { AttachedSources } from './chat/attached-sources.tsx';
export { type ConversationSources, sourcesOf } from './chat/conversation-sources.ts';
export { type PromptSources, usePromptSources } from './chat/use-prompt-sources.tsx';

// Choosing them in dialogs

export { ChatSourcesModal, type ChatSourcesModalProps } from './chat/chat-sources-modal.tsx';
export { AddSourcesModal, type AddSourcesModalProps } from './picker/add-sources-modal.tsx';
export { SourcesPicker, type SourcesPickerProps } from './picker/sources-picker.tsx';

// Inviting users to what would give them more of them

export {
  AddAppsUpsellBanner,
  type AddAppsUpsellBannerProps,
} from './invitations/add-apps-upsell-banner.tsx';
export { Invitation, type InvitationProps } from './invitations/invitation.tsx';
export { type AddAppsOffer, useAddAppsOffer } from './invitations/use-add-apps-offer.ts';

// Showing them

export { ChatSourceIcon } from './rows/chat-source-icon.tsx';
export { nameOfSource } from './rows/shown-source.ts';
export { SourceChips, type SourceChipsProps } from './rows/source-chips.tsx';
export { isSupportedSource } from './search/supported-sources.ts';

// Reading them

export {
  type LoadedSourceContent,
  loadSourceContent,
  type SourceContentError,
} from './contents/load-source-content.ts';
export { resolveSourceAttachments } from './contents/resolve-attachments.ts';
