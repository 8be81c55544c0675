/*
 * Shows one slide at a time and changes it by wheel, by keys or by a request left in the viewer
 * store. All three go through goTo, which drops pages that don't exist and passes the others to
 * onPageChange. The slide drawn follows useCurrentDocPageIndex, not a state kept here. Listeners
 * and bindings that outlive a render reach goTo through a ref renewed after each render. Pictures
 * of the slides around the current one are fetched ahead.
 */
import { type ReactNode, useEffect, useMemo, useRef } from 'react';
import { useTakeLostFocus } from '../../controls/use-take-lost-focus.ts';
import { handleOwnKeys } from '../../keys/handle-own-keys.ts';
import type { KeyBinding } from '../../keys/key-binding.ts';
import { KeyboardBindings } from '../../keys/keybinding-registry.tsx';
import { PreviewActionContext } from '../../logging/action-context.ts';
import { contentFetcher } from '../../queries/content-fetcher.ts';
import { documentContentOf } from '../../queries/document-data.ts';
import { useSetViewerValue, useViewerValue } from '../../state/viewer-store.ts';
import { pageRequestOf, useCurrentDocPageIndex } from '../document-state.ts';
import type { PagesProps } from '../list/page-list.tsx';
import { DocPage } from '../page/doc-page.tsx';
import { copyPageText } from '../text/copy-text.ts';
import * as styles from './slides.css.ts';

/** Slides before and after the current one whose pictures are loaded ahead. */
const loadedAhead = 10;
/** Milliseconds without a turn after which the wheel changes the slide again. */
const wheelPause = 40;

export interface SlidesProps extends Omit<PagesProps, 'onPageChange'> {
  /** At this scale the whole slide is seen: the wheel then changes slides instead of scrolling. */
  fitScale: number;
  onPageChange: (pageIndex: number, context: PreviewActionContext) => void;
  /** What a host draws beside the slide. */
  children: ReactNode;
}

/** A presentation, slide by slide. */
export function Slides(props: SlidesProps) {
  const { previewKey, previewMetadata, metadata, scale, fitScale, find, onPageChange } = props;
  const { dimensions } = metadata;
  const area = useRef<HTMLElement>(null);
  useTakeLostFocus(area, find.isOpen);
  // Keeps the index within a document that has fewer slides than the stored index expects. Without
  // any slides it becomes -1, and the component draws nothing further down.
  const current = Math.min(useCurrentDocPageIndex(), dimensions.length - 1);
  // Callers may pass current - 1 or current + 1 without checking: at either end the page isn't
  // there and nothing happens.
  const goTo = (page: number, context: PreviewActionContext) => {
    const isThere = page >= 0 && page < dimensions.length;
    if (isThere && page !== current) onPageChange(page, context);
  };
  const latest = useRef(goTo);
  // Has no dependencies, so it runs after each render. It has to stand before the effect for
  // requests, because effects run in order and that one calls the ref.
  useEffect(() => {
    latest.current = goTo;
  });
  usePicturesAhead(documentContentOf(previewMetadata)?.image_url_tmpl, current, dimensions.length);

  const request = useViewerValue(pageRequestOf(previewKey));
  const setRequest = useSetViewerValue(pageRequestOf(previewKey));
  // A request is used once. It is cleared even when goTo drops its page; otherwise it would stay
  // in the store, and a Slides mounted later would act on it.
  useEffect(() => {
    if (!request) return;
    latest.current(request.pageIndex, PreviewActionContext.Default);
    setRequest(undefined);
  }, [request, setRequest]);

  // Compared in whole percent, so that tiny differences don't matter: with a fitScale of 0.5, a
  // scale of 0.504 still counts as whole (50 <= 50), and 0.506 doesn't (51).
  const isWhole = Math.round(scale * 100) <= Math.round(fitScale * 100);
  useWheel(area, isWhole, (by) => latest.current(current + by, PreviewActionContext.MouseWheel));
  // Made again for each slide, since the target pages are fixed when a binding is made. The
  // callbacks return true even when goTo has nothing to do, as with ArrowLeft on the first slide.
  const bindings = useMemo(() => {
    const binding = (key: string, page: number): KeyBinding => ({
      key,
      callback() {
        latest.current(page, PreviewActionContext.Keyboard);
        return true;
      },
    });
    return [
      ...['PageUp', 'ArrowUp', 'ArrowLeft'].map((key) => binding(key, current - 1)),
      ...['PageDown', 'ArrowDown', 'ArrowRight'].map((key) => binding(key, current + 1)),
      binding('Home', 0),
      binding('End', dimensions.length - 1),
    ];
  }, [current, dimensions.length]);
  const dimension = dimensions[current];
  // Must stay below the hooks: React needs the same hooks in each render, also when there is no
  // slide.
  if (!dimension) return null;
  const [width, height] = dimension;
  const hits = find.result?.parts.get(current);
  return (
    <section
      ref={area}
      className={styles.area}
      aria-label={props.fileName}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: its keys change slides
      tabIndex={0}
      data-preview-viewport=""
      onKeyDown={isWhole ? handleOwnKeys(bindings) : undefined}
      onCopy={copyPageText}
    >
      <KeyboardBindings name="preview_ppt" keyboardBindings={bindings} />
      <div className={styles.slide} style={{ width: width * scale, height: height * scale }}>
        {props.children}
        <DocPage
          key={current}
          previewKey={previewKey}
          previewMetadata={previewMetadata}
          dimension={dimension}
          scale={scale}
          hits={hits}
          pageIndex={current}
          isWanted
          currentHit={hits && find.result?.current}
          options={props.options}
          viewport={area}
          onPictureLoad={props.onPictureLoad}
          onPictureError={props.onPictureError}
          onInternalLinkClicked={stay}
        />
      </div>
    </section>
  );
}

/** Links between slides do nothing. */
function stay(): void {}

/**
 * Fetches up to ten slides on either side, and the current one. With slide 3 of 8 as current
 * (counted from 0) that is 0 to 7. Pages already asked for are remembered in a ref, so turning to
 * the next slide adds at most one new picture at the far end.
 */
function usePicturesAhead(template: string | undefined, current: number, count: number): void {
  const asked = useRef(new Set<number>());
  useEffect(() => {
    if (!template) return;
    const from = Math.max(0, current - loadedAhead);
    for (let page = from; page <= Math.min(count - 1, current + loadedAhead); page++) {
      if (asked.current.has(page)) continue;
      asked.current.add(page);
      // A slide that fails tells so when it is shown.
      void contentFetcher.fetchDocImage({ page, imageUrlTmpl: template });
    }
  }, [template, current, count]);
}

/** One turn of the wheel, which is many events, is one slide. */
function useWheel(
  area: React.RefObject<HTMLElement | null>,
  isOn: boolean,
  turn: (by: 1 | -1) => void,
): void {
  // Keeps the newest callback without adding and removing the listener at each render, which would
  // also clear the timer and let one turn of the wheel count twice.
  const latest = useRef(turn);
  useEffect(() => {
    latest.current = turn;
  });
  useEffect(() => {
    const element = area.current;
    if (!element || !isOn) return;
    let timer: ReturnType<typeof setTimeout> | undefined;
    // With Ctrl held, which is also how browsers report a pinch on a touchpad, the event means
    // zoom and doesn't change the slide. Sideways scrolling has a deltaY of 0.
    const handle = ({ deltaY, ctrlKey }: WheelEvent) => {
      if (ctrlKey || deltaY === 0) return;
      // A running timer means that this turn has changed the slide already. Each event starts the
      // timer anew: events 10 milliseconds apart change one slide however long they go on, and the
      // first one after a gap of 40 changes the next.
      if (timer === undefined) latest.current(deltaY > 0 ? 1 : -1);
      clearTimeout(timer);
      timer = setTimeout(() => {
        timer = undefined;
      }, wheelPause);
    };
    element.addEventListener('wheel', handle, { passive: true });
    return () => {
      element.removeEventListener('wheel', handle);
      clearTimeout(timer);
    };
  }, [area, isOn]);
}
