/*
 * Shows a small button beside a document that has changed, and a popover with the summary when it
 * is pressed. The outer component decides whether there is a badge at all; the inner one joins the
 * followed change state, the visibility reports and the analytics. Opening and closing pass
 * through one place each, so that every change of `isOpen` is reported too. The content of the
 * popover is loaded separately.
 */
import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { get } from '#mesh/services.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Popover } from '#ui/design/popover/popover.tsx';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { followedBy } from '#ui/page/followed.ts';
import { latePart } from '#ui/page/late-part.tsx';
import * as styles from './document-changes.css.ts';
import type { RecentChangesProps } from './recent-changes.tsx';
import { useChangeBadgeAnalytics } from './use-change-badge-analytics.ts';
import { useTrackedDocVisibility } from './use-tracked-doc-visibility.ts';

/**
 * Has to give the same atom for the same key: the badge asks for it during each render.
 */
const changeStateAtom = followedBy((documentKey: string) =>
  get('document-tracking').followChangeState(documentKey),
);

/**
 * The dynamic import keeps the popover's content, with its Markdown renderer, out of the code that
 * a mere badge needs. The props come from a type import, which loads nothing.
 */
const RecentChanges = latePart<RecentChangesProps>(
  async () => (await import('./recent-changes.tsx')).RecentChanges,
);

export interface TrackedDocumentChangeBadgeProps {
  /** The id of the document in the search. Nothing is shown for what it doesn't know. */
  documentKey: string | undefined;
  /** Where the badge is, for analytics. */
  actionSurfaceComponent: string;
  /**
   * Goes to the outer span, which is in the page even while no badge shows.
   */
  className?: string | undefined;
}

/** Says that a document has changed since the user last saw it. A press tells how. */
export function TrackedDocumentChangeBadge({
  documentKey,
  ...others
}: TrackedDocumentChangeBadgeProps) {
  // Hooks must run in the same order on each render, so this one stands before the early return.
  const isOffered = useFeatureEnabled('vesk_2026_03_16_doc_diff');
  if (!isOffered || !documentKey) return null;
  // The key makes a new badge for another document. Without it, an open popover and the versions
  // noted for analytics would carry over from the document before.
  return <Badge key={documentKey} documentKey={documentKey} {...others} />;
}

function Badge({
  documentKey,
  actionSurfaceComponent,
  className,
}: TrackedDocumentChangeBadgeProps & { documentKey: string }) {
  const { t } = useTranslation();
  // Undefined means that nothing is known yet, and shows no badge.
  const changeState = useAtomValue(changeStateAtom(documentKey));
  // Watches the span, not the button. The button appears only after a change is known, but the
  // document must be looked up before that.
  const ref = useTrackedDocVisibility(documentKey);
  // Also keeps the badge in place when `hasNew` turns false under an open popover, which would
  // otherwise vanish while being read.
  const [isOpen, setIsOpen] = useState(false);
  const analytics = useChangeBadgeAnalytics({ documentKey, actionSurfaceComponent, changeState });
  // Both ways out end here: "seen" from the content after storing, "dismissed" from the popover
  // itself.
  const close = (detail: 'seen' | 'dismissed') => {
    analytics.reportClose(detail);
    setIsOpen(false);
  };
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: only keeps clicks from the row around it
    // biome-ignore lint/a11y/noStaticElementInteractions: the same
    <span
      ref={ref}
      className={joinClasses(styles.place, className)}
      onClick={(event) => event.stopPropagation()}
    >
      {(changeState?.hasNew || isOpen) && (
        <Popover
          open={isOpen}
          onToggle={(next) => {
            if (!next) return close('dismissed');
            // Notes the versions that later reports of a review or a close refer to; without this
            // call those would be dropped.
            analytics.reportClick();
            setIsOpen(true);
          }}
          placement="bottom-start"
          spacing="large"
          hasScrollLock={false}
          closeOnOutsideClick
          withCloseButton={t('document_versions_close_popover')}
        >
          <Popover.Trigger asChild>
            <StylelessButton className={styles.badge} title={t('document_versions_tooltip')}>
              {t('last_updated_filter_title')}
            </StylelessButton>
          </Popover.Trigger>
          <Popover.Overlay>
            <Popover.Content aria-label={t('document_versions_popover_title')} maxWidth={360}>
              <RecentChanges
                documentKey={documentKey}
                onSeen={() => close('seen')}
                onReview={analytics.reportReview}
              />
            </Popover.Content>
          </Popover.Overlay>
        </Popover>
      )}
    </span>
  );
}
