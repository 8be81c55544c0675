/*
 * Runs a video element in a given container and plays it for as long as a press lasts. Input, the
 * end of the film and its errors are wired up in the constructor. The wish to play changes only in
 * #play, which also tells the watchers, while errors leave as an "error" event with the cause in
 * its detail.
 */
import * as styles from './motion.css.ts';

export interface LivePhotoSources {
  photo: Uint8Array<ArrayBuffer>;
  video: Uint8Array<ArrayBuffer>;
  videoMimeType: string;
}

/** Plays the film while the pointer or a finger is held on the photo, or the space bar. */
export class LivePhotoPlayer extends EventTarget {
  readonly #container: HTMLElement;
  readonly #film = document.createElement('video');
  readonly #url: string;
  readonly #listeners = new AbortController();
  readonly #watchers = new Set<(wantsToPlay: boolean) => void>();
  #wantsToPlay = false;

  constructor(container: HTMLElement, { video, videoMimeType }: LivePhotoSources) {
    super();
    this.#container = container;
    // Browsers know QuickTime films by the name of their successor.
    const type = videoMimeType === 'video/quicktime' ? 'video/mp4' : videoMimeType;
    this.#url = URL.createObjectURL(new Blob([video], { type }));
    Object.assign(this.#film, { className: styles.film, muted: true, playsInline: true });
    this.#film.src = this.#url;
    // Without it a plain element can't take the focus, and the keys and blur would not reach it.
    container.tabIndex = 0;
    container.append(this.#film);
    const { signal } = this.#listeners;
    const on = (names: readonly string[], run: (event: Event) => void) => {
      for (const name of names) container.addEventListener(name, run, { signal });
    };
    on(['pointerdown'], () => this.#play(true));
    on(['pointerup', 'pointerleave', 'pointercancel', 'blur'], () => this.#play(false));
    on(['keydown', 'keyup'], (event) => {
      if (!(event instanceof KeyboardEvent) || event.key !== ' ') return;
      // Space would scroll the page. That holds for repeated keydowns too, which are stopped here
      // but don't start the film again.
      event.preventDefault();
      if (!event.repeat) this.#play(event.type === 'keydown');
    });
    // The end counts as letting go, so the film fades out and needs a new press to play again.
    this.#film.addEventListener('ended', () => this.#play(false), { signal });
    this.#film.addEventListener('error', () => this.#fail(this.#film.error), { signal });
  }

  get wantsToPlay(): boolean {
    return this.#wantsToPlay;
  }

  /** Gives what ends it. */
  observeWantsToPlay(watch: (wantsToPlay: boolean) => void): () => void {
    // Watchers hear of changes only, not of the state at the time they are added.
    this.#watchers.add(watch);
    return () => this.#watchers.delete(watch);
  }

  /** The film is as large as its container, whatever that is now. */
  updateSize(): void {
    const { clientWidth, clientHeight } = this.#container;
    Object.assign(this.#film, { width: clientWidth, height: clientHeight });
  }

  /**
   * Watchers are not told, and the listeners go together through the one signal they share.
   */
  destroy(): void {
    this.#listeners.abort();
    this.#film.remove();
    URL.revokeObjectURL(this.#url);
  }

  #play(wantsToPlay: boolean): void {
    // Letting go often brings several events, such as pointerup and then pointerleave; only the
    // first may count.
    if (this.#wantsToPlay === wantsToPlay) return;
    this.#wantsToPlay = wantsToPlay;
    this.#film.toggleAttribute('data-is-playing', wantsToPlay);
    for (const watch of this.#watchers) watch(wantsToPlay);
    if (!wantsToPlay) {
      this.#film.pause();
      return;
    }
    // Rewound at the start and not when let go, so the film doesn't jump while it fades out.
    this.#film.currentTime = 0;
    this.#film.play().catch((error: unknown) => {
      // Who lets go at once has called it off.
      if (this.#wantsToPlay) this.#fail(error);
    });
  }

  #fail(error: unknown): void {
    this.dispatchEvent(new CustomEvent('error', { detail: { error } }));
  }
}
