/*
 * Sets up one viewer: each mount makes its own store and fallback session id, and effects copy the
 * host's editor and transcript search into that store. A memoised context carries the host's
 * clients, settings and logging callback, while a chain of providers hands store, messages and
 * context to the children. User actions go from the context's callback to the host's logger,
 * joined with the session that the store names at that moment. Preferences flow the other way,
 * from the store to the host, for as long as the root is mounted.
 */
import { type ReactNode, useCallback, useEffect, useMemo, useState } from 'react';
import { RawIntlProvider } from 'react-intl';
import { UUID } from '#analytics/events/uuid.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { LayerContext } from '#ui/design/layout/layer.tsx';
import { ViewerArea } from '../controls/viewer-area.tsx';
import { ViewerHandlesProvider } from '../controls/viewer-handles.tsx';
import { KeybindingRegistry } from '../keys/keybinding-registry.tsx';
import { type DeviceType, getPreviewSession } from '../logging/preview-session.ts';
import { currentPreviewSessionAtom } from '../logging/use-preview-session.ts';
import type { FileViewerLogger } from '../logging/viewer-logger.ts';
import { type TranscriptSearch, transcriptSearchAtom } from '../media/seek/seek-markers-state.ts';
import type { ViewerIntl } from '../messages/load-viewer-intl.ts';
import type { ViewerApi } from '../queries/viewer-api.ts';
import { CurrentFileProvider } from './current-file-provider.tsx';
import { type EditPlugin, editPluginAtom } from './edit-plugin.ts';
import { defaultFeatureConfig, type FeatureConfig } from './feature-config.ts';
import {
  FileViewerContext,
  type FileViewerContextValue,
  type LogUserAction,
  type SourceSession,
} from './file-viewer-context.ts';
import * as styles from './file-viewer-root.css.ts';
import type { HostClients } from './host-clients.ts';
import { keepPreferences } from './keep-preferences.ts';
import { createViewerStore, ViewerStoreContext } from './viewer-store.ts';

/** What a host decides. Keep the objects the same while nothing changes. */
export interface FileViewerHostConfig {
  apiV2ClientShim: ViewerApi;
  logger: FileViewerLogger;
  intl: ViewerIntl;
  optionalIOClients: HostClients;
  /**
   * Spread over the defaults, so `{ mobile_web: true }` changes that one switch. A key that is
   * present but undefined still replaces its default.
   */
  featureConfig: Partial<FeatureConfig>;
  sourceSession: SourceSession;
  isLoggedIn: boolean;
}

export interface FileViewerRootProps
  extends FileViewerHostConfig,
    Pick<FileViewerContextValue, 'logTranscriptSearchMilestone' | 'reportTranscriptSearchError'> {
  /** When absent, each mount gets one of its own. */
  loggingSessionId?: string | undefined;
  deviceType?: DeviceType;
  initialEditor?: EditPlugin | undefined;
  /** What the host has found in the transcript of the recording that it opens. */
  externalTranscriptSearchData?: TranscriptSearch | undefined;
  className?: string | undefined;
  /**
   * Ids must be unique in a page, so a second viewer beside this one needs its own.
   */
  id?: string;
  /** `Preview`, and what the host has around it. */
  children: ReactNode;
}

/** Everything that the parts of a viewer share. Mount another one for another file. */
export function FileViewerRoot(props: FileViewerRootProps) {
  const { apiV2ClientShim, logger, intl, optionalIOClients, featureConfig, sourceSession } = props;
  const { isLoggedIn, deviceType = 'desktop', initialEditor, className } = props;
  const { logTranscriptSearchMilestone, reportTranscriptSearchError } = props;
  const { id = 'fvsdk-mount-point', externalTranscriptSearchData, children } = props;
  // Passed as a function, so React makes the id at mount and keeps it through later renders.
  const [ownId] = useState(UUID.v4);
  // `??` falls back on undefined alone here: an empty string from the host is kept as the id.
  const loggingSessionId = props.loggingSessionId ?? ownId;
  // The store lives as long as this mount. Remounting starts with fresh state, which is why
  // another file needs another root.
  const [store] = useState(createViewerStore);
  // Runs after the commit, so children first render before this value is in the store. A changed
  // prop replaces the open editor, and undefined clears it.
  useEffect(() => store.set(editPluginAtom, initialEditor), [store, initialEditor]);
  useEffect(
    () => store.set(transcriptSearchAtom, externalTranscriptSearchData),
    [store, externalTranscriptSearchData],
  );
  const { preferencesClient } = optionalIOClients;
  // The function that `keepPreferences` returns is the effect's cleanup: a new client or an
  // unmount ends the old subscriptions first. Without a client there is nothing to clean up.
  useEffect(
    () => preferencesClient && keepPreferences(store, preferencesClient),
    [store, preferencesClient],
  );

  const logUserAction = useCallback<LogUserAction>(
    (action, context, extra) => {
      // Read at the time of the call, not during render, so the callback keeps its identity when
      // the session changes. Before there is a session the key is an empty string.
      const session = getPreviewSession(store.get(currentPreviewSessionAtom) ?? '');
      // A missing context leaves no key in the event. `extra` comes last, so a field of the same
      // name in it wins over `action` or `context`.
      logger.log('user_action', session, { action, ...(context && { context }), ...extra });
    },
    [logger, store],
  );
  // Rebuilt when one of the listed values changes by identity. A host that passes a new
  // `featureConfig` object on each render would therefore rerender everything that reads this
  // context. `was_flipped` is set after the spread, so false replaces whatever the host gave.
  const context = useMemo<FileViewerContextValue>(
    () => ({
      loggingSessionId,
      deviceType,
      isLoggedIn,
      apiV2ClientShim,
      optionalIOClients,
      logger,
      logUserAction,
      logTranscriptSearchMilestone,
      reportTranscriptSearchError,
      featureConfig: { ...defaultFeatureConfig, ...featureConfig },
      canCloseViewer: optionalIOClients.navigationClient?.closeViewer !== undefined,
      sourceSession: { ...sourceSession, was_flipped: false },
    }),
    [
      loggingSessionId,
      deviceType,
      isLoggedIn,
      apiV2ClientShim,
      optionalIOClients,
      logger,
      logUserAction,
      logTranscriptSearchMilestone,
      reportTranscriptSearchError,
      featureConfig,
      sourceSession,
    ],
  );
  // `layer` is declared below the component but read while rendering, when the module has long
  // been evaluated. Being one constant object, it gives consumers no reason to rerender.
  return (
    <div id={id} className={joinClasses(styles.mount, className)}>
      <ViewerStoreContext value={store}>
        <RawIntlProvider value={intl}>
          <FileViewerContext value={context}>
            <ViewerHandlesProvider>
              <KeybindingRegistry disableBindings={!context.featureConfig.keyboard_shortcuts}>
                <LayerContext value={layer}>
                  <CurrentFileProvider>
                    <ViewerArea>{children}</ViewerArea>
                  </CurrentFileProvider>
                </LayerContext>
              </KeybindingRegistry>
            </ViewerHandlesProvider>
          </FileViewerContext>
        </RawIntlProvider>
      </ViewerStoreContext>
    </div>
  );
}

/** What opens in the viewer lies above everything that a host may have around it. */
const layer = { zIndex: 501 };
