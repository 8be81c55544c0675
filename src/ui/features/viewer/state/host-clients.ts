import type { ReactNode } from 'react';
import type { PreviewType } from './preview-type.ts';

/**
 * What a host can do for the viewer. Each is optional, and what it would do is then not offered. Beside
 * the stacks only `navigationClient.openUrl` and `preferencesClient.video` are there.
 */
export interface HostClients {
  navigationClient?: {
    openUrl?(url: string): void;
    openWebPreview?(): void;
    closeViewer?(): void;
    flipToNextFile?(): void;
    flipToPreviousFile?(): void;
    flipToNextSlideshowFile?(): void;
    flipToPreviousSlideshowFile?(): void;
  };
  fileActionsClient?: { delete(key: string, callbacks: DeleteCallbacks): void };
  urlClient?: {
    getQueryStringParameter(name: string): string | undefined;
    /** By their names. */
    getAllQueryStringParameters(): Readonly<Record<string, string>>;
    setQueryStringParameter(name: string, value: string): void;
    /** Leaves only these in the address. */
    replaceState(parameters: Readonly<Record<string, string>>): void;
    /** Returns what ends the following. */
    onQueryStringParameterChange(name: string, callback: (value?: string) => void): () => void;
    redirect(url: string, isInNewTab: boolean): void;
  };
  preferencesClient?: PreferencesClient;
  reportExceptionClient?: {
    reportException(
      error: unknown,
      kind: PreviewType,
      extension: string,
      severity: 'critical' | 'non-critical',
    ): void;
  };
  flowsClient?: {
    submitFileWorkflow(
      workflow: Readonly<Record<string, unknown>>,
      timeLimit: number,
    ): Promise<{ status: string; errorReason?: string }>;
  };
  fileSystemClient?: {
    downloadFile(): void;
    copyToHavlund(copy: {
      role?: string | undefined;
      logModalConfirm: () => void;
      logModalCancel: () => void;
    }): void;
  };
  openInButtonClient?: { renderMenuContent(): Promise<ReactNode> };
}

/** What the user has chosen before, in any viewer. Each group may be missing. */
export interface PreferencesClient {
  video?: {
    getVolumeState(): number;
    getMutedState(): boolean;
    setVolumeState(volume: number): void;
    setMuteState(isMuted: boolean): void;
  };
  ui?: {
    setLineNumbersAreHidden(areHidden: boolean): void;
    setHiddenState(state: { isHidden: boolean }): void;
    toolsAreHiddenInFullscreen(): boolean;
  };
  sidebar?: {
    setLeftSidebarState(state: string): void;
    setRightSidebarState(state: string): void;
  };
  docSidebar?: { getCollapsedState(): boolean };
  link?: {
    getWarningHiddenState(): boolean;
    setWarningHiddenState(state: { isHidden: boolean }): void;
  };
}

interface DeleteCallbacks {
  onDelete(): void;
  onDeleteSuccess(): void;
  onDeleteFailed(): void;
  onDeleteFailedNoPermission(): void;
  onDeleteCancel(): void;
  setDeleteFileModalOpen(isOpen: boolean): void;
}
