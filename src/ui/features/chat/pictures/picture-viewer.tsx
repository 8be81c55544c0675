/*
 * Shows one picture of an answer in a panel that takes the focus when it appears and gives it back
 * when it goes. Opening, closing and going to the source are reported with properties from one
 * shared function. Closing sets the conversation's picture atom to undefined, upon which the
 * component that draws the viewer removes it.
 */
import { useSetAtom } from 'jotai';
import { useEffect, useRef } from 'react';
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { searchSessionManager } from '#analytics/sessions/session-managers.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { External } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import {
  type MultimediaDrawerProperties,
  multimediaDrawerActionClickEvent,
  multimediaDrawerCloseEvent,
  multimediaDrawerOpenEvent,
} from '#ui/design/multimedia-drawer/multimedia-drawer-events.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import type { LargePicture } from '#ui/features/answers/entry.ts';
import { usePreviewThumbnail } from '#ui/features/results/entry.ts';
import { chatOriginOf } from '#ui/page/compose-analytics/chat-origin.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { largePictureAtom } from './large-picture.ts';
import * as styles from './picture-viewer.css.ts';

/** Pixels of the square that the picture fits into. */
const largeSize = 2048;

export interface PictureViewerProps {
  conversationId: string;
  picture: LargePicture;
}

/** A picture of an answer, large, with the way to where it comes from. */
export function PictureViewer({ conversationId, picture }: PictureViewerProps) {
  const { t } = useTranslation();
  const { imageUrl, title, sourceUrl, resultUuid } = picture;
  // Only the setter is taken: the picture itself comes as a prop from the component that follows
  // the atom.
  const show = useSetAtom(largePictureAtom(conversationId));
  const { base64Image, base64Loading, hasError } = usePreviewThumbnail(imageUrl, largeSize);
  const ref = useRef<HTMLElement>(null);
  // The effect below depends on this function, so it has to stay the same one: a new one would
  // report another opening and move the focus again. The session in which the chat began goes
  // first, and the current one is asked for only when there is none.
  const describe = useStableCallback(
    (): MultimediaDrawerProperties => ({
      resultUuid,
      searchSessionId:
        chatOriginOf(conversationId).searchSessionId ??
        searchSessionManager.getSessionIdOrUndefined(),
      actionSurfaceComponent: 'llm_refs',
      veskActionSurface: 'conversation_page',
      featureLine: 'assist',
      conversationId,
      fileTypeCategory: 'image',
    }),
  );

  // The opener has to be read before the focus moves, or the panel would remember itself. It may
  // have left the document by the time the viewer goes, hence the check for being connected.
  useEffect(() => {
    const opener = document.activeElement;
    reportPlainQepEvent(multimediaDrawerOpenEvent(describe()));
    ref.current?.focus({ preventScroll: true });
    return () => {
      if (opener instanceof HTMLElement && opener.isConnected)
        opener.focus({ preventScroll: true });
    };
  }, [describe]);

  // Both the button and Escape end here. The focus isn't given back here but in the effect's
  // cleanup, which also runs when the viewer is removed in another way.
  const close = () => {
    reportPlainQepEvent(multimediaDrawerCloseEvent(describe()));
    show(undefined);
  };
  return (
    <aside
      ref={ref}
      tabIndex={-1}
      className={styles.viewer}
      aria-label={title || t('image_thumbnail')}
      onKeyDown={(event) => {
        if (event.key !== 'Escape') return;
        // Keeps the same key press from also reaching React handlers further up, which may close
        // something else.
        event.stopPropagation();
        close();
      }}
    >
      <header className={styles.head}>
        <h2 className={styles.title}>{title}</h2>
        {sourceUrl && (
          <Button
            variant="opacity"
            size="small"
            onClick={() => {
              // The event is the shared properties plus the action; the literal type is kept so
              // that it fits the event's parameter.
              const event = { ...describe(), miltimediaActionType: 'open_file' as const };
              reportPlainQepEvent(multimediaDrawerActionClickEvent(event));
              openExternalUrl(sourceUrl);
            }}
          >
            <UIIcon src={External} size="small" />
            {t('open_file')}
          </Button>
        )}
        <IconButton variant="borderless" aria-label={t('close')} onClick={close}>
          <UIIcon src={Close} size="small" />
        </IconButton>
      </header>
      <div className={styles.stage}>
        {base64Image && (
          <img src={base64Image} alt={title || t('image_thumbnail')} className={styles.picture} />
        )}
        {base64Loading && <Spinner size="large" aria-valuetext={t('loading')} />}
        {hasError && t('image_preview_error')}
      </div>
    </aside>
  );
}
