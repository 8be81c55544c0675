/*
 * Shows a dialog that holds back a link until the user decides whether to follow it. The target is
 * opened only by the Continue button, which also logs the choice, stores the checkbox state and
 * then calls onDismiss. Whether the dialog is there at all is up to its parent: it renders as
 * open, and onDismiss is its one way to ask for removal. The checkbox state lives here and is lost
 * unless the user continues.
 */
import { useState } from 'react';
import { useIntl } from 'react-intl';
import { buildSettings } from '#runtime/build-settings.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { FormLabel } from '#ui/design/form/form-label.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { useOpenLink } from '../../controls/use-open-link.ts';
import { PreviewActionContext } from '../../logging/action-context.ts';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import { sharedLinkInfoAtom } from '../../state/current-file.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { useViewerValue } from '../../state/viewer-store.ts';

export interface LinkWarningModalProps {
  url: string;
  onDismiss: () => void;
}

/** Asks before a link of a file leads somewhere that only its author knows. */
export function LinkWarningModal({ url, onDismiss }: LinkWarningModalProps) {
  const intl = useIntl();
  const openLink = useOpenLink();
  const { logUserAction, optionalIOClients } = useFileViewerContext();
  // Undefined where the host gives no preferences client. The checkbox is then left out, and the
  // optional call in goOn does nothing.
  const preferences = optionalIOClients.preferencesClient?.link;
  const sharedLink = useViewerValue(sharedLinkInfoAtom)?.url ?? '';
  const [isNeverAsked, setIsNeverAsked] = useState(false);
  const log = (action: ViewerUserAction, extra?: Readonly<Record<string, unknown>>) =>
    logUserAction(action, PreviewActionContext.Modal, extra);

  // Leaves the dialog open, as onDismiss isn't called: the user still has to choose between going
  // on and cancelling. The address is encoded so that a "?" or "&" in the shared link stays within
  // the ssu parameter.
  const report = () => {
    const address = encodeURIComponent(sharedLink);
    openLink(`https://${buildSettings.makerWebHost}/report_abuse?ssu=${address}`);
    log(ViewerUserAction.ReportToHavlund);
  };
  const cancel = () => {
    log(ViewerUserAction.Cancel);
    onDismiss();
  };
  const goOn = () => {
    openLink(url);
    log(ViewerUserAction.Continue, { dontAskAgainChecked: String(isNeverAsked) });
    // Written with false, too, when the box isn't ticked. It comes before onDismiss, so that the
    // parent's next render can already read the new state.
    preferences?.setWarningHiddenState({ isHidden: isNeverAsked });
    onDismiss();
  };
  const cancelText = intl.formatMessage({ id: 'xuJw2w', defaultMessage: 'Cancel' });
  return (
    <Modal open isCentered width="small" withCloseButton={cancelText} onRequestClose={onDismiss}>
      <Modal.Header>
        <Modal.Title size="small">
          {intl.formatMessage(
            { id: 'xN06So', defaultMessage: 'Continue to {url}?' },
            { url: shownTarget(url) },
          )}
        </Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text tagName="p" size="small" color="subtle" _withMargins={false}>
          {intl.formatMessage({
            id: 'qkEL8V',
            defaultMessage:
              'Before continuing, make sure you trust the link, file and person who shared it.',
          })}
        </Text>
        {preferences && (
          <FormLabel
            variant="control"
            withControl={
              <Checkbox
                id="links_warning_checkbox"
                checked={isNeverAsked}
                onChange={(event) => setIsNeverAsked(event.currentTarget.checked)}
              />
            }
          >
            {intl.formatMessage({
              id: 'IqpVFQ',
              defaultMessage: 'Don’t ask me again for links in this file',
            })}
          </FormLabel>
        )}
      </Modal.Body>
      <Modal.Footer>
        <Button variant="borderless" onClick={report}>
          {intl.formatMessage({ id: '2hJURf', defaultMessage: 'Report to Havlund' })}
        </Button>
        <Button variant="opacity" onClick={cancel}>
          {cancelText}
        </Button>
        <Button variant="primary" onClick={goOn}>
          {intl.formatMessage({ id: '8fMKNv', defaultMessage: 'Continue' })}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

/** The host of a web page, the person of an e-mail address. */
function shownTarget(url: string): string {
  const { hostname = '', pathname = url } = URL.parse(url) ?? {};
  return hostname.replace(/^www\./, '') || pathname;
}
