import type { Observable } from 'rxjs';

/**
 * What the interface asks of the web page that holds it in a side panel. In the desktop application
 * there is none: `isSupportedEnv` is false, and the commands do nothing or fail.
 */
export interface KqzBridgeService {
  isSupportedEnv(): Promise<boolean>;
  readyPage(): Promise<void>;
  closeSidebar(): Promise<void>;
  openAddSourceModal(
    acceptedExtensions?: readonly string[],
    selectAction?: unknown,
    isSingleSelect?: boolean,
  ): Promise<void>;
  openConnectorModal(): Promise<void>;
  openSessionHistory(): Promise<void>;
  openUnavailableSources(sources: unknown): Promise<void>;
  openLimitedIngestionConversionModal(): Promise<void>;
  openSERPWithNZQFilter(filter: unknown): Promise<void>;
  openTimestamp(...place: readonly unknown[]): Promise<void>;
  organizeFolder(folder: unknown): Promise<void>;
  toggleModal(...state: readonly unknown[]): Promise<void>;
  updateCloseButton(state: unknown): Promise<void>;
  updateConversation(conversation: unknown): Promise<void>;
  updateIframeHeight(height: number): Promise<void>;
  updateMenuControls(controls: unknown): Promise<void>;
  transcribeFiles(files: unknown): Promise<void>;
  viewTranscription(...file: readonly unknown[]): Promise<void>;
  startStackChat(...stack: readonly unknown[]): Promise<void>;
  startStackItemSummarizeChat(...item: readonly unknown[]): Promise<void>;
  moveConversationToChat(clientConversationId: string): Promise<void>;
  notifyLogin(): Promise<void>;
  notifyLogout(): Promise<void>;
  notifyUserStartedChat(surface: string): Promise<void>;
  notifyInStackDetailPage(shareId: string, stackName: string, detail?: unknown): Promise<void>;
  notifyInStacksPage(): Promise<void>;
  notifyInNewStackPage(): Promise<void>;
  observeConversationEvents(): Observable<unknown>;
  observeActionEvents(): Observable<unknown>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'kqz-bridge': KqzBridgeService;
  }
}
