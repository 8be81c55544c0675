import { useEffect } from 'react';
import { useIntl } from 'react-intl';
import { OfficePasswordRequired } from '../document/password/office-password-required.tsx';
import { FilePreviewLifecycleEvent } from '../logging/lifecycle-event.ts';
import { useLogLifecycleEvent } from '../logging/use-lifecycle-log.ts';
import * as styles from '../preview/preview.css.ts';
import type { FileConfig } from '../preview/renderer-props.ts';
import { useCurrentFile } from '../state/current-file.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import {
  type FilePreviewError,
  PreviewErrorCategory,
  PreviewErrorType,
} from './file-preview-error.ts';

export interface PreviewErrorProps {
  error: FilePreviewError;
  /** Undefined when it failed before the file was known. */
  previewKey: PreviewKey | undefined;
  /** "" when it failed before there was one. */
  previewSessionId: string;
  fileConfig: FileConfig;
  /** The host may show something in the place of the viewer. */
  onRenderFailed: ((error: FilePreviewError) => void) | undefined;
}

/** Tells why a file isn't shown, and logs that. */
export function PreviewError({ error, previewSessionId, onRenderFailed }: PreviewErrorProps) {
  const intl = useIntl();
  const log = useLogLifecycleEvent();
  useEffect(() => {
    log(previewSessionId, failureEvents[error.lifecycle], { error_code: error.type });
    onRenderFailed?.(error);
  }, [log, previewSessionId, error, onRenderFailed]);
  const fileName = useCurrentFile().metadata?.file_name ?? '';
  if (error.type === PreviewErrorType.OfficeFilePasswordProtected) {
    return <OfficePasswordRequired fileName={fileName} />;
  }
  return (
    <div className={styles.centred} role="alert">
      {intl.formatMessage({ id: '0ljH1z', defaultMessage: 'This file cannot be previewed' })}
    </div>
  );
}

const failureEvents = {
  [PreviewErrorCategory.Support]: FilePreviewLifecycleEvent.FilePreviewSupportDenied,
  [PreviewErrorCategory.Download]: FilePreviewLifecycleEvent.FilePreviewDownloadFailed,
  [PreviewErrorCategory.Render]: FilePreviewLifecycleEvent.FilePreviewRenderFailed,
  [PreviewErrorCategory.Unknown]: FilePreviewLifecycleEvent.FilePreviewRenderFailed,
} as const;
