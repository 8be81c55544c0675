/*
 * Shows the error page for a password-protected Office file and the ways to go on from there. The
 * parent may pass in a download control; an "Open in" menu comes from the host's client, which is
 * asked after mounting. Until that content arrives, or if it never does, the page has no such
 * button and its hint speaks of downloading. Once it is there, the hint names the program instead.
 */
import { ExternalLink, FileLock } from 'lucide-react';
import { type ReactNode, useEffect, useState } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { ErrorPage } from '../../errors/error-page.tsx';
import type { ViewerIntl } from '../../messages/load-viewer-intl.ts';
import {
  getDottedExtension,
  presentationExtensions,
  spreadsheetExtensions,
} from '../../state/file-extensions.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';

/**
 * Made once, outside the component: a glyph created during rendering would be a new component type
 * each time, and React would mount it anew.
 */
const OpenGlyph = createGlyph(ExternalLink);

export interface OfficePasswordRequiredErrorProps {
  fileName: string;
  /** A button that downloads the file, where the host allows it. */
  downloadControl?: ReactNode;
}

/** A locked Word, Excel or PowerPoint file: only those programs ask for its password. */
export function OfficePasswordRequiredError(props: OfficePasswordRequiredErrorProps) {
  const { fileName, downloadControl } = props;
  const intl = useIntl();
  const { optionalIOClients, featureConfig } = useFileViewerContext();
  const { openInButtonClient } = optionalIOClients;
  // Undefined until the client has answered. It decides both whether the button is shown and which
  // hint is given, so the two agree.
  const [menuContent, setMenuContent] = useState<ReactNode>();
  useEffect(() => {
    // Cleared when the component goes away or gets another client, so that a late answer from the
    // former client cannot replace the content of the present one.
    let isCurrent = true;
    // Without its menu the file can still be downloaded.
    openInButtonClient?.renderMenuContent().then(
      (content) => isCurrent && setMenuContent(content),
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [openInButtonClient]);
  return (
    <ErrorPage
      Illustration={FileLock}
      title={intl.formatMessage({ id: 'qfGKA/', defaultMessage: 'Password required' })}
      message={officePasswordHint(intl, fileName, Boolean(menuContent))}
    >
      {downloadControl}
      {menuContent && (
        <Menu.Wrapper>
          {({ getTriggerProps, getContentProps }) => (
            <>
              <Button
                variant="primary"
                withIconStart={<UIIcon src={OpenGlyph} />}
                withDropdownIcon={!featureConfig.mobile_web}
                {...getTriggerProps()}
              >
                {intl.formatMessage({ id: '3cPxQF', defaultMessage: 'Open in' })}
              </Button>
              <Menu.Content {...getContentProps()}>{menuContent}</Menu.Content>
            </>
          )}
        </Menu.Wrapper>
      )}
    </ErrorPage>
  );
}

/**
 * Without a menu the extension plays no part, since the user has to find a program anyway. With
 * one, it chooses the program to be named.
 */
function officePasswordHint(intl: ViewerIntl, fileName: string, canOpen: boolean): string {
  // In lower case, so that "Budget.XLSX" is looked up as ".xlsx".
  const extension = getDottedExtension(fileName).toLowerCase();
  if (!canOpen) {
    return intl.formatMessage({
      id: '/CXhFG',
      defaultMessage:
        'Download and open in an app that supports this file type. Then enter the password.',
    });
  }
  if (spreadsheetExtensions.has(extension)) {
    return intl.formatMessage({
      id: '9Ye9Kl',
      defaultMessage: 'Open in Microsoft Excel to enter the password.',
    });
  }
  // Word is what remains: a file whose extension is in neither set gets its hint too.
  return presentationExtensions.has(extension)
    ? intl.formatMessage({
        id: 'aP/bF5',
        defaultMessage: 'Open in Microsoft PowerPoint to enter the password.',
      })
    : intl.formatMessage({
        id: 'zqgVTa',
        defaultMessage: 'Open in Microsoft Word to enter the password.',
      });
}
