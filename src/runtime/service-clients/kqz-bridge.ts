import { get, getp } from '#mesh/services.ts';

/** Commands for the page that holds the interface. Ask `isSupportedEnv` first: others may fail. */
export const {
  readyPage,
  isSupportedEnv,
  openAddSourceModal,
  closeSidebar,
  openConnectorModal,
  notifyLogout,
  openUnavailableSources,
  updateCloseButton,
  toggleModal,
  updateMenuControls,
  notifyUserStartedChat,
  transcribeFiles,
  viewTranscription,
  openTimestamp,
  openSERPWithNZQFilter,
  openLimitedIngestionConversionModal,
  organizeFolder,
  moveConversationToChat,
  notifyInStackDetailPage,
  notifyInStacksPage,
  notifyInNewStackPage,
  startStackChat,
  startStackItemSummarizeChat,
} = getp('kqz-bridge');

export const { observeConversationEvents, observeActionEvents } = get('kqz-bridge');
