/*
 * Joins the general viewer to this application: it gathers texts, sign-in state, logger and
 * clients into one config, and draws nothing but the frame until that is complete. The root is
 * keyed by link and revision, so another file or a changed one starts with fresh state. Cached
 * answers are dropped around that: after a look, before a new revision is shown, and when
 * rendering fails. Failures of the preview and of loading the texts both leave through
 * reportError, upon which the parent replaces this component.
 */
import { type ReactNode, useEffect, useMemo, useState } from 'react';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { i18n } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { useIsSignedIn } from '#ui/page/sign-in/sign-in.ts';
import { FileViewerToolbar } from '../controls/file-viewer-toolbar.tsx';
import { createFileViewerLogger } from '../logging/create-file-viewer-logger.ts';
import { loadViewerIntl, type ViewerIntl } from '../messages/load-viewer-intl.ts';
import { Preview } from '../preview/preview.tsx';
import { prepareRenderer } from '../preview/renderers.ts';
import { forgetAfterLook, forgetFile, forgetPreview } from '../queries/cached-preview.ts';
import { createApiV2ClientShim } from '../queries/viewer-api.ts';
import type { FeatureConfig } from '../state/feature-config.ts';
import { FileViewerRoot } from '../state/file-viewer-root.tsx';
import { createPreviewKey } from '../state/preview-key.ts';
import { PreviewType } from '../state/preview-type.ts';
import type { ToolbarProps } from './async-file-viewer.tsx';
import * as styles from './host.css.ts';
import { volumeOfWindow } from './volume-of-window.ts';

const log = tagged('FileViewer');

export interface FileViewerProps extends ToolbarProps {
  /** Called with the reason why a file isn't shown. Keep the function the same. */
  reportError: (error: { type: string }) => void;
  revision: string | undefined;
  sourceContext: string;
  toolbarPlacement: 'top' | 'bottom';
  renderToolbar: ((props: ToolbarProps) => ReactNode) | undefined;
}

/** The viewer with what this application has for it. */
export function FileViewer(props: FileViewerProps) {
  const {
    sharedLinkUrl,
    fileName,
    revision,
    onClose,
    reportError,
    toolbarPlacement,
    renderToolbar,
  } = props;
  const config = useHostConfig(props);
  useEffect(() => prepareRenderer(fileName), [fileName]);
  // The effect does nothing but return its cleanup, which runs when the link changes or the viewer
  // goes, with the link that was looked at until then.
  useEffect(
    () => () => void forgetAfterLook(createPreviewKey({ url: sharedLinkUrl })),
    [sharedLinkUrl],
  );
  // Trails the revision prop by one step. When the prop goes from 1 to 2, the first render still
  // has the key ending in 1; the effect then forgets the file and sets 2, and only now does the
  // root mount anew. Using the prop in the key directly would mount it while the old answer is
  // still kept.
  const [shownRevision, setShownRevision] = useState(revision);
  useEffect(() => {
    if (shownRevision === revision) return;
    forgetFile(createPreviewKey({ url: sharedLinkUrl }));
    setShownRevision(revision);
  }, [revision, shownRevision, sharedLinkUrl]);
  const sharedLinkInfo = useMemo(
    () => ({ url: sharedLinkUrl, displayName: displayNameOf(sharedLinkUrl, fileName) }),
    [sharedLinkUrl, fileName],
  );
  const callbacks = useMemo(
    () => ({
      // Forgets first and reports second, so that another try, which the parent may start later,
      // doesn't meet the failed preview again.
      onRenderFailed(error: { type: string }) {
        forgetPreview(createPreviewKey({ url: sharedLinkUrl }));
        reportError(error);
      },
    }),
    [sharedLinkUrl, reportError],
  );
  const toolbarProps = { onClose, sharedLinkUrl, fileName };
  // Null from the host's function also gets past the ??, so the second check is what keeps the
  // usual toolbar from coming back when the host wants none.
  const toolbar =
    renderToolbar?.(toolbarProps) ??
    (renderToolbar ? null : <FileViewerToolbar {...toolbarProps} />);
  return (
    <div className={styles.frame}>
      {config && (
        <FileViewerRoot key={`${sharedLinkUrl} ${shownRevision}`} {...config}>
          {toolbarPlacement === 'top' && toolbar}
          <Preview sharedLinkInfo={sharedLinkInfo} callbacks={callbacks} />
          {toolbarPlacement === 'bottom' && toolbar}
        </FileViewerRoot>
      )}
    </div>
  );
}

/** Loads texts and code for a file while nobody waits for them. */
export async function prepareViewer(fileName: string): Promise<void> {
  prepareRenderer(fileName);
  // Read before the wait, so the texts are filed under the language they were asked for even if it
  // changes meanwhile.
  const { language } = i18n;
  prepared = { language, intl: await loadViewerIntl(language) };
}

const featureConfig: Partial<FeatureConfig> = {
  enable_fullscreen: false,
  keyboard_shortcuts: false,
  cloud_doc_preview_mode: 'preview',
  preview_types: { [PreviewType.SsrDoc]: { scaleToFit: 'width' } },
};

/** Undefined until the texts are there and it's known whether somebody is signed in. */
function useHostConfig({ sourceContext, reportError }: FileViewerProps) {
  const { reportQepEvent } = useAnalytics();
  const isLoggedIn = useIsSignedIn();
  const intl = useViewerIntl(reportError);
  const logger = useMemo(() => createFileViewerLogger(reportQepEvent), [reportQepEvent]);
  // Kept until one of its inputs changes, so page_start_ts isn't renewed by ordinary renders. A
  // change of sign-in state builds a new API client.
  return useMemo(() => {
    // False is an answer too: only undefined means that the sign-in state isn't known yet.
    if (!intl || isLoggedIn === undefined) return undefined;
    return {
      intl,
      logger,
      isLoggedIn,
      featureConfig,
      apiV2ClientShim: createApiV2ClientShim(isLoggedIn),
      optionalIOClients: {
        navigationClient: { openUrl: openExternalUrl },
        preferencesClient: volumeOfWindow,
      },
      sourceSession: { source_context: sourceContext, page_start_ts: Date.now() },
    };
  }, [intl, logger, isLoggedIn, sourceContext]);
}

let prepared: { language: string; intl: ViewerIntl } | undefined;

function useViewerIntl(reportError: FileViewerProps['reportError']): ViewerIntl | undefined {
  // Texts prepared for another language are passed over, and the effect below loads the right
  // ones.
  const [intl, setIntl] = useState(() =>
    prepared?.language === i18n.language ? prepared.intl : undefined,
  );
  const [failure, setFailure] = useState<unknown>();
  useEffect(() => {
    if (!intl) loadViewerIntl(i18n.language).then(setIntl, setFailure);
  }, [intl]);
  // The 'unknown' reported here isn't among the lasting reasons of the parent, so it may be tried
  // again, and the viewer mounted then asks for the texts anew.
  useEffect(() => {
    if (failure === undefined) return;
    log.errorRemoteNoPii(`Failed to fetch File Viewer intl: ${String(failure)}`);
    reportError({ type: 'unknown' });
  }, [failure, reportError]);
  return intl;
}

/** Documents of the cloud's own are known by their ending, which people don't see. */
function displayNameOf(sharedLinkUrl: string, fileName: string): string {
  // Looks at the path alone, so a query after the ending doesn't matter: a link to
  // /a/Plan.scrivo?x=1 with the name Plan gives Plan.scrivo. An address that can't be parsed
  // leaves the name as it is.
  const isDocument = URL.parse(sharedLinkUrl)?.pathname.endsWith('.scrivo') ?? false;
  return isDocument && !fileName.endsWith('.scrivo') ? `${fileName}.scrivo` : fileName;
}
