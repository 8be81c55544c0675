/*
 * Chooses the page for a failed preview by the type of its error. A few types have pages of their
 * own, failures to get the preview's data share one that names the kind of file, and the rest take
 * their words from errorTexts. The download control is made once and handed to the pages that
 * offer it, while the host's config decides whether it shows anything.
 */
import { Image } from 'lucide-react';
import type { ReactNode } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { OfficePasswordRequiredError } from '../document/password/office-password-required-error.tsx';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { formatByteSize } from '../messages/format-byte-size.ts';
import type { FileConfig } from '../preview/renderer-props.ts';
import type { FileMetadata } from '../state/current-file.ts';
import { getFileExtension } from '../state/file-extensions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import type { PreviewKey } from '../state/preview-key.ts';
import { ErrorPage } from './error-page.tsx';
import { errorTexts, genericErrorText } from './error-texts.ts';
import { type FilePreviewError, PreviewErrorType } from './file-preview-error.ts';
import { PreviewDownloadButton } from './preview-download-button.tsx';

export interface PreviewErrorViewProps {
  error: FilePreviewError;
  /**
   * Needed for the way to the web preview; without a key that button is left out.
   */
  previewKey: PreviewKey | undefined;
  fileConfig: FileConfig;
  /** Undefined when the preview failed before the file was known. */
  fileMetadata: FileMetadata | undefined;
}

/** Why a file isn't shown, with the ways to it that the host allows. */
export function PreviewErrorView(props: PreviewErrorViewProps) {
  const { error, previewKey, fileConfig, fileMetadata } = props;
  const intl = useIntl();
  // Only an element so far: it is rendered where a branch below places it, and it draws nothing if
  // the host doesn't allow downloads.
  const download = <PreviewDownloadButton fileConfig={fileConfig} />;
  switch (error.type) {
    case PreviewErrorType.UnsupportedPreviewType:
      return (
        <ErrorPage
          Illustration={Image}
          title={intl.formatMessage({ id: 'nYftuw', defaultMessage: 'Can’t load this file type' })}
          message={intl.formatMessage({
            id: 'KEwpaj',
            defaultMessage: 'This file type is unsupported here.',
          })}
        >
          {download}
          {fileConfig.enable_view_on_havlund_button && previewKey && <ViewOnWebButton />}
        </ErrorPage>
      );
    case PreviewErrorType.OfficeFilePasswordProtected:
      return (
        <OfficePasswordRequiredError
          fileName={fileMetadata?.file_name ?? ''}
          downloadControl={download}
        />
      );
    // Gets no download control, so a file inside an archive is explained but not offered.
    case PreviewErrorType.NestedFiletypeNotSupported:
      return <NestedFileTypeError fileMetadata={fileMetadata} />;
    // These four differ in the logs but not for the user, who sees the same page for each.
    case PreviewErrorType.CalveroDataFetchFailure:
    case PreviewErrorType.PreviewsDataApiFailure:
    case PreviewErrorType.MalformedPreviewsDataApiResponse:
    case PreviewErrorType.MalformedCalveroData:
      return <PreviewFailedError fileMetadata={fileMetadata}>{download}</PreviewFailedError>;
    default: {
      // A type without an entry gets the generic text, which does offer the download. For
      // file_uploading the entry turns it off, even if the host allows it.
      const text = errorTexts[error.type] ?? genericErrorText;
      return (
        <ErrorPage
          Illustration={text.Illustration}
          title={intl.formatMessage(text.title)}
          message={intl.formatMessage(text.message)}
        >
          {text.isDownloadOffered && download}
        </ErrorPage>
      );
    }
  }
}

function ViewOnWebButton() {
  const intl = useIntl();
  const { logUserAction, optionalIOClients } = useFileViewerContext();
  return (
    <Button
      variant="transparent"
      onClick={() => {
        // Both the client and its method are optional, so a host without them makes this call do
        // nothing.
        optionalIOClients.navigationClient?.openWebPreview?.();
        logUserAction(ViewerUserAction.OpenWebPreview, PreviewActionContext.PreviewError);
      }}
    >
      {intl.formatMessage({ id: 'qLPMn5', defaultMessage: 'View on havlund.example' })}
    </Button>
  );
}

type FileErrorProps = Pick<PreviewErrorViewProps, 'fileMetadata'>;

/** A file in an archive. */
function NestedFileTypeError({ fileMetadata }: FileErrorProps) {
  const intl = useIntl();
  // Shown to the user, as in "ZIP" for Old.zip. If it is empty, the title falls back to a sentence
  // that names no type.
  const extension = getFileExtension(fileMetadata?.file_name).toUpperCase();
  const size = fileMetadata?.size;
  // Compares with undefined, so a size of 0 is still shown. Empty facts are filtered out before
  // joining: "ZIP · 1.5 KB" with both, "ZIP" without a size. With neither, the message is empty
  // and ErrorPage leaves its paragraph out.
  const facts = [extension, size === undefined ? '' : formatByteSize(intl, size)];
  return (
    <ErrorPage
      title={
        extension
          ? intl.formatMessage(
              {
                id: 'x+ecOm',
                defaultMessage: '{extension} files can’t be previewed from an archive file.',
              },
              { extension },
            )
          : intl.formatMessage({
              id: 'SQjtty',
              defaultMessage:
                'This file cannot be previewed. Please check to see if your file extension is correct.',
            })
      }
      message={facts.filter(Boolean).join(' · ')}
    />
  );
}

/** Files of this kind can be shown, but not this time. */
function PreviewFailedError({ fileMetadata, children }: FileErrorProps & { children: ReactNode }) {
  const intl = useIntl();
  const extension = getFileExtension(fileMetadata?.file_name).toUpperCase();
  // With a.pdf this says that PDF files are supported but something went wrong. Without an
  // extension there is no kind to name, so the generic title stands in.
  const title = extension
    ? intl.formatMessage(
        {
          id: 'ejp+g5',
          defaultMessage: '{extension} files are supported but something went wrong.',
        },
        { extension },
      )
    : intl.formatMessage(genericErrorText.title);
  // Passes no message and no illustration, so ErrorPage shows its default sign and just the title
  // above the buttons.
  return <ErrorPage title={title}>{children}</ErrorPage>;
}
