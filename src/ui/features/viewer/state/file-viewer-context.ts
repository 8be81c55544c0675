import { createContext, useContext } from 'react';
import type { PreviewActionContext } from '../logging/action-context.ts';
import type { DeviceType } from '../logging/preview-session.ts';
import type { ViewerUserAction } from '../logging/user-actions.ts';
import type { FileViewerLogger } from '../logging/viewer-logger.ts';
import type { ViewerApi } from '../queries/viewer-api.ts';
import type { FeatureConfig } from './feature-config.ts';
import type { HostClients } from './host-clients.ts';

/** What everything in a viewer may know of its host. */
export interface FileViewerContextValue {
  loggingSessionId: string;
  featureConfig: FeatureConfig;
  canCloseViewer: boolean;
  isLoggedIn: boolean;
  deviceType: DeviceType;
  /** Where the viewer was opened. */
  sourceSession: SourceSession;
  apiV2ClientShim: ViewerApi;
  optionalIOClients: HostClients;
  logger: FileViewerLogger;
  logUserAction: LogUserAction;
  logTranscriptSearchMilestone?: TranscriptReport | undefined;
  reportTranscriptSearchError?: TranscriptReport | undefined;
}

export interface SourceSession extends Record<string, unknown> {
  source_context?: string;
  /** Milliseconds since 1970. */
  page_start_ts?: number;
  /** The user has come here from the file before or after. */
  was_flipped?: boolean;
}

export type LogUserAction = (
  action: ViewerUserAction,
  context?: PreviewActionContext,
  extra?: Readonly<Record<string, unknown>>,
) => void;

type TranscriptReport = (name: string, fields?: Readonly<Record<string, unknown>>) => void;

export const FileViewerContext = createContext<FileViewerContextValue | undefined>(undefined);

/** @param caller the hook that can't do without, for the error */
export function useFileViewerContext(caller = 'useFileViewerContext'): FileViewerContextValue {
  const context = useContext(FileViewerContext);
  if (!context) throw new Error(`${caller} must be called within a FileViewerContext`);
  return context;
}
