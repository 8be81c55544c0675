/*
 * Shows the current preview in a full-screen modal: a head with the buttons, the picture or film,
 * and a side panel. Result, neighbours and history live in the shared preview state, so stepping
 * and going back ask that state to change and the dialog renders again with what it holds. Opening
 * a result there does not set isOpen, and nothing is rendered until both are present. For a film,
 * a query looks up where it can be played, and the preview picture stands in until that is known.
 */
import { useQuery } from '@tanstack/react-query';
import { PanelRightClose, PanelRightOpen } from 'lucide-react';
import { useCallback, useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ChevronLeft, ChevronRight, Close } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { External } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { HighlightedTitle, usePreviewThumbnail } from '#ui/features/results/entry.ts';
import { FilmWithControls } from '#ui/features/viewer/entry.ts';
import type { PageResult } from '../driver/page-result.ts';
import { isVideoResult } from '../scrubber/use-scrubber-thumbs.ts';
import { DownloadButton } from './download-button.tsx';
import { useMultimediaSearchResult } from './media-preview-state.ts';
import { MediaSidePanel } from './media-side-panel.tsx';
import * as styles from './preview.css.ts';
import { useVideoTimeSync } from './use-video-time-sync.ts';

export interface MediaDialogProps {
  /** Shows the result in its app. */
  onLaunch: (result: PageResult) => void;
  /**
   * The dialog hands it on to the side panel and does not call it itself.
   */
  onSummarize?: ((result: PageResult) => void) | undefined;
}

const Collapse = createGlyph(PanelRightClose);
const Expand = createGlyph(PanelRightOpen);

/** A picture or a film, large, with what is known of it. The arrow keys lead to the next. */
export function MediaDialog({ onLaunch, onSummarize }: MediaDialogProps) {
  const { t } = useTranslation();
  const preview = useMultimediaSearchResult();
  const { result, query, pagination = [], isOpen, setIsOpen, historyLength } = preview;
  const [hasDetails, setHasDetails] = useState(true);
  const { hasBackButton, popPreviewHistory, closeMultimediaSearchResult } = preview;
  // Both calls are needed. Closing the shared state clears result, query and history but leaves
  // isOpen as it was.
  const close = useCallback(() => {
    setIsOpen(false);
    closeMultimediaSearchResult();
  }, [setIsOpen, closeMultimediaSearchResult]);
  // The mouse has a button for it, too, which here leaves the page below.
  const goBack = hasBackButton ? popPreviewHistory : close;
  // The head's back button merely moves the browser's history when there is one. This listener is
  // what then shows the earlier result, so without it that button would change nothing here. It is
  // bound again whenever goBack changes.
  useEffect(() => {
    if (!isOpen) return;
    window.addEventListener('popstate', goBack);
    return () => window.removeEventListener('popstate', goBack);
  }, [isOpen, goBack]);
  // The modal's own element is not at hand here, so it is found by going up from the head.
  const headRef = useRef<HTMLElement>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another picture takes its buttons along
  useEffect(() => {
    // When the focused button goes away, focus falls back to the body, and arrow keys would no
    // longer reach the modal's onKeyDown. Focus that is still on some element stays where it is.
    if (document.activeElement !== document.body) return;
    headRef.current?.closest<HTMLElement>('[role="dialog"]')?.focus({ preventScroll: true });
  }, [result?.uuid]);
  // The dialog needs this picture for the download button. MediaView asks for its own with the
  // same address and size.
  const { base64Image: picture } = usePreviewThumbnail(
    isOpen ? result?.previewUrl : undefined,
    largeSize,
  );
  // This return has to stay below the hooks, whose number and order must be the same in every
  // render.
  if (!isOpen || !result) return null;
  // It is -1 when the result is not in the list, or there is no list. Both steps are disabled
  // then.
  const place = pagination.findIndex(({ uuid }) => uuid === result.uuid);
  // Without the check for a negative place, a step of 1 from -1 would land on index 0 and show the
  // first result. At the ends the index finds nothing: from place 0 a step of -1 reads
  // pagination[-1], which is undefined. No pushHistory is passed, so stepping adds nothing to go
  // back to.
  const showNeighbour = (step: number) => {
    const next = place < 0 ? undefined : pagination[place + step];
    if (next) preview.openMultimediaSearchResult(next, pagination, query);
  };
  const renderStep = (step: 1 | -1, label: string) => (
    <IconButton
      variant="borderless"
      aria-label={label}
      disabled={place < 0 || !pagination[place + step]}
      onClick={() => showNeighbour(step)}
    >
      <UIIcon src={step < 0 ? ChevronLeft : ChevronRight} size="small" />
    </IconButton>
  );

  // The key on MediaView builds a new one for another result, so no player or query state is
  // carried over. For a film the download button gets no picture, as that would be a still and not
  // the film.
  return (
    <Modal
      open
      fullScreen
      aria-label={result.title}
      className={styles.dialog}
      onRequestClose={close}
      onKeyDown={(event) => {
        // Films have these keys to themselves, and so have texts.
        if (event.target instanceof HTMLInputElement || event.target instanceof HTMLVideoElement)
          return;
        // This case must come before the plain left arrow, or Alt with the arrow would step to the
        // neighbour. With no history the key is left to the browser.
        if (event.key === 'ArrowLeft' && event.altKey) {
          if (historyLength === 0) return;
          // As in browsers. The page below would be left otherwise.
          event.preventDefault();
          preview.goBack();
        } else if (event.key === 'ArrowLeft') showNeighbour(-1);
        if (event.key === 'ArrowRight') showNeighbour(1);
      }}
    >
      <header ref={headRef} className={styles.dialogHead}>
        {historyLength > 0 && (
          <Button variant="borderless" size="small" onClick={preview.goBack}>
            <UIIcon src={ChevronLeft} size="small" />
            {t('back')}
          </Button>
        )}
        <span className={styles.dialogTitle}>
          <HighlightedTitle title={result.title} query={query} />
        </span>
        {pagination.length > 1 && (
          <>
            {renderStep(-1, t('previous'))}
            {renderStep(1, t('next'))}
          </>
        )}
        <Button variant="opacity" size="small" onClick={() => onLaunch(result)}>
          <UIIcon src={External} size="small" />
          {t('open_file')}
        </Button>
        <DownloadButton result={result} picture={isVideoResult(result) ? undefined : picture} />
        <Tooltip title={t(hasDetails ? 'collapse' : 'details')} ariaDescription="">
          <IconButton
            variant="borderless"
            aria-label={t('details')}
            aria-expanded={hasDetails}
            onClick={() => setHasDetails(!hasDetails)}
          >
            <UIIcon src={hasDetails ? Collapse : Expand} size="small" />
          </IconButton>
        </Tooltip>
        <IconButton variant="borderless" aria-label={t('close')} onClick={close}>
          <UIIcon src={Close} size="small" />
        </IconButton>
      </header>
      <div className={styles.dialogBody}>
        <MediaView key={result.uuid} result={result} />
        {hasDetails && <MediaSidePanel result={result} onSummarize={onSummarize} />}
      </div>
    </Modal>
  );
}

/** Pixels of the square that the picture fits into. */
const largeSize = 2048;

/**
 * A film goes through two stages: first the preview picture, then the player with that picture as
 * its poster. If no source is found, the picture stays. The error text appears when the picture
 * failed or has no address, and no film can take its place.
 */
function MediaView({ result }: { result: PageResult }) {
  const { t } = useTranslation();
  const ref = useRef<HTMLDivElement>(null);
  const isVideo = isVideoResult(result);
  // The ref is on the surrounding element because the player appears later, once its source is
  // known.
  useVideoTimeSync(ref, isVideo);
  const { base64Image, base64Loading, hasError } = usePreviewThumbnail(
    result.previewUrl,
    largeSize,
  );
  const { url } = result;
  const { data: source } = useQuery({
    queryKey: ['videoSource', url],
    // A query function must not give undefined, so null stands for a film that was looked for and
    // not found.
    queryFn: async () => (await findVideoSource(url)) ?? null,
    enabled: isVideo && Boolean(url),
  });
  // The player's findSource goes straight to the service, past the query's cache, and so gets a
  // newly fetched address.
  return (
    <div ref={ref} className={styles.stage}>
      {source ? (
        <FilmWithControls
          source={source}
          findSource={() => findVideoSource(url)}
          poster={base64Image}
          label={result.title}
          className={styles.film}
        />
      ) : (
        base64Image && <img src={base64Image} alt={result.title} className={styles.media} />
      )}
      {base64Loading && <Spinner size="large" aria-valuetext={t('loading')} />}
      {(hasError || !result.previewUrl) && !source && t('image_preview_error')}
    </div>
  );
}

/** Where the film itself is. Of many the cloud has only pictures. */
async function findVideoSource(url: string | null | undefined): Promise<string | undefined> {
  // Failures are not caught here. In the query they leave the source undefined, so the picture
  // stays.
  const { results = [] } = await getp('hvk-api').callApiV2('previewsGetPreviewDataBatch', {
    files: [{ url: url ?? '' }],
  });
  // The in operator throws on undefined, hence the check of content before it. An empty address
  // counts as none.
  const content = results[0]?.preview?.content;
  return (content && 'transcode_url' in content && content.transcode_url) || undefined;
}
