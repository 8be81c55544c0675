import { of } from 'rxjs';
import { provide } from '#mesh/services.ts';
import type { KqzBridgeService } from './contract.ts';

const doNothing = async () => {};

const unavailable = (name: keyof KqzBridgeService) => async () => {
  throw new Error(
    `KQZ Bridge is not available in this environment. Called method: ${name satisfies string}`,
  );
};

/** The desktop application stands in no side panel: what only a panel can do fails. */
export function startKqzBridgeService() {
  return provide(
    'kqz-bridge',
    {
      isSupportedEnv: async () => false,
      readyPage: doNothing,
      updateConversation: doNothing,
      notifyLogin: doNothing,
      notifyLogout: doNothing,
      updateCloseButton: doNothing,
      toggleModal: doNothing,
      transcribeFiles: doNothing,
      viewTranscription: doNothing,
      openSERPWithNZQFilter: doNothing,
      updateMenuControls: doNothing,
      updateIframeHeight: doNothing,
      moveConversationToChat: doNothing,
      notifyInStackDetailPage: doNothing,
      notifyInStacksPage: doNothing,
      notifyInNewStackPage: doNothing,
      startStackChat: doNothing,
      startStackItemSummarizeChat: doNothing,
      notifyUserStartedChat: doNothing,
      openAddSourceModal: unavailable('openAddSourceModal'),
      closeSidebar: unavailable('closeSidebar'),
      openConnectorModal: unavailable('openConnectorModal'),
      openSessionHistory: unavailable('openSessionHistory'),
      openUnavailableSources: unavailable('openUnavailableSources'),
      openTimestamp: unavailable('openTimestamp'),
      openLimitedIngestionConversionModal: unavailable('openLimitedIngestionConversionModal'),
      organizeFolder: unavailable('organizeFolder'),
      observeConversationEvents: () => of(undefined),
      observeActionEvents: () => of(undefined),
    },
    { dependencies: [] },
  );
}
