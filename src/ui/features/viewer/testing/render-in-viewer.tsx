/*
 * Mounts children in a viewer root within the app's theme, in a flex box 600 pixels high. What a
 * test gives for the host is laid over defaults, the messages of the locale are awaited, and only
 * then is anything rendered. A test thus names just the parts of the host that matter to it.
 */
import type { ReactNode } from 'react';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import type { FileViewerLogger } from '../logging/viewer-logger.ts';
import type { TranscriptSearch } from '../media/seek/seek-markers-state.ts';
import { loadViewerIntl } from '../messages/load-viewer-intl.ts';
import { createApiV2ClientShim, type ViewerApi } from '../queries/viewer-api.ts';
import type { FeatureConfig } from '../state/feature-config.ts';
import { FileViewerRoot } from '../state/file-viewer-root.tsx';
import type { HostClients } from '../state/host-clients.ts';

export interface TestHost {
  clients?: HostClients;
  featureConfig?: Partial<FeatureConfig>;
  logger?: FileViewerLogger;
  api?: Partial<ViewerApi>;
  locale?: string;
  externalTranscriptSearchData?: TranscriptSearch;
}

/** Parts of a viewer in a host that may give more than this application does. */
export async function renderInViewer(children: ReactNode, host: TestHost = {}) {
  const { clients = {}, featureConfig = {}, logger = { log: () => {} }, api, locale = 'en' } = host;
  const { externalTranscriptSearchData } = host;
  // `api` is spread last, so the methods that a test gives replace those of the shim one by one
  // and the rest stay.
  const config = {
    logger,
    featureConfig,
    optionalIOClients: clients,
    isLoggedIn: true,
    apiV2ClientShim: { ...createApiV2ClientShim(true), ...api },
    intl: await loadViewerIntl(locale),
    sourceSession: { source_context: 'test' },
    externalTranscriptSearchData,
  };
  return await renderInTheme(
    <div style={{ display: 'flex', height: 600 }}>
      <FileViewerRoot {...config}>{children}</FileViewerRoot>
    </div>,
  );
}
