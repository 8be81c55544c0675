/*
 * Lays transparent-to-the-text anchors over a page, one for each link with a target, and handles
 * their clicks itself instead of the browser. A link with an address goes through leave, which
 * opens it directly or keeps it in state so that the warning dialog appears; a link with only a
 * page number is passed up to the page list. Areas are given in percent of the page, so they fit
 * at any scale.
 */
import { memo, useState } from 'react';
import { useIntl } from 'react-intl';
import { useOpenLink } from '../../controls/use-open-link.ts';
import { PreviewActionContext } from '../../logging/action-context.ts';
import { ViewerUserAction } from '../../logging/user-actions.ts';
import type { DocLink } from '../../queries/document-data.ts';
import { sharedLinkInfoAtom } from '../../state/current-file.ts';
import { useFileViewerContext } from '../../state/file-viewer-context.ts';
import { useViewerValue } from '../../state/viewer-store.ts';
import { LinkWarningModal } from '../links/link-warning-modal.tsx';
import { ensureHttpScheme } from '../links/tokenize-links.ts';
import * as styles from './page.css.ts';

export interface DocLinksLayerProps {
  links: readonly DocLink[];
  dimension: readonly [width: number, height: number];
  onInternalLinkClicked: (pageIndex: number) => void;
}

/** The links that the file itself has. Those out of it are asked about. */
export const DocLinksLayer = memo(function DocLinksLayer(props: DocLinksLayerProps) {
  const { links, dimension, onInternalLinkClicked } = props;
  const intl = useIntl();
  const openLink = useOpenLink();
  const { logUserAction, featureConfig } = useFileViewerContext();
  const isAsking = useIsLinkQuestioned();
  // The address that waits for an answer. While it is set, the dialog is there; dismissing clears
  // it.
  const [asked, setAsked] = useState<string>();
  const external = intl.formatMessage({ id: '+trcEI', defaultMessage: 'External Link' });
  const internal = intl.formatMessage({ id: 'UU1q+t', defaultMessage: 'Internal Link' });

  const leave = (address: string) => {
    if (!isAsking) {
      openLink(address);
      return;
    }
    logUserAction(ViewerUserAction.ShowLinkWarningModal, PreviewActionContext.PreviewContentMain);
    setAsked(address);
  };
  return (
    // The middle button would open them without a question.
    <div className={styles.links} onAuxClick={(event) => event.preventDefault()}>
      {links.map(({ a: { ur, pn }, r }, index) => {
        const address = ur && ensureHttpScheme(ur);
        if (!address && pn === undefined) return null;
        return (
          // biome-ignore lint/a11y/useAnchorContent: it lies over the words of the page
          <a
            // biome-ignore lint/suspicious/noArrayIndexKey: they never move
            key={index}
            className={styles.link}
            style={placeOf(r, dimension)}
            data-testid={address ? 'external-link' : 'internal-link'}
            aria-label={address ? external : internal}
            title={address}
            href={address ?? `#page-${Number(pn) + 1}`}
            rel="noreferrer noopener"
            onClick={(event) => {
              // The href makes it a real link for the keyboard and for assistive technology, but
              // following it would go round the question and the page request.
              event.preventDefault();
              if (featureConfig.mobile_web) event.stopPropagation();
              if (address) leave(address);
              else onInternalLinkClicked(Number(pn));
            }}
          />
        );
      })}
      {asked && <LinkWarningModal url={asked} onDismiss={() => setAsked(undefined)} />}
    </div>
  );
});

/** Who got the file from somebody outside of the team may not know where its links lead. */
function useIsLinkQuestioned(): boolean {
  // Asks only users who are logged in, haven't hidden the warning and have the file through a
  // shared link from outside their team. While no link info is known, nothing is asked. The hidden
  // state is read at render; dismissing the dialog renders this layer again, so a fresh choice
  // counts for its next click.
  const { isLoggedIn, optionalIOClients } = useFileViewerContext();
  const link = useViewerValue(sharedLinkInfoAtom);
  const isHidden = optionalIOClients.preferencesClient?.link?.getWarningHiddenState() ?? false;
  return isLoggedIn && !isHidden && link !== undefined && !link.isSameTeam;
}

/** Widths and heights may be negative: the area then lies to the left, or below. */
function placeOf(
  [x = 0, y = 0, width = 0, height = 0]: readonly number[],
  [pageWidth, pageHeight]: readonly [number, number],
) {
  // Positions count from the lower edge, hence "bottom" in the result. With x 300 and width -100
  // on a page 600 wide, the area begins at 200: left is 33.3% and width 16.7%.
  const share = (length: number, whole: number) => `${(length / whole) * 100}%`;
  return {
    left: share(Math.min(x, x + width), pageWidth),
    bottom: share(Math.min(y, y + height), pageHeight),
    width: share(Math.abs(width), pageWidth),
    height: share(Math.abs(height), pageHeight),
  };
}
