/*
 * Gives the host one lasting object for a window's contents while page links and frames change
 * beneath it. Messages from the current link pass through `#receive`, which turns them into events
 * or remembered state. What the host sends goes out over the link, while zoom, editing and
 * developer tools go to the frame or its tab. Without a link or frame, those calls do nothing.
 */
import { BehaviorSubject, type Observable, Subject, Subscription } from 'rxjs';
import { filter, map } from 'rxjs/operators';
import type { BrowserTab, EditCommand } from '../browser/browser-tab.ts';
import type {
  ContextMenuRequest,
  DeveloperTools,
  HostPage,
  OpenRequest,
  PagePort,
} from '../host.ts';
import type { PageLink } from '../pages/page-link.ts';
import type { PageKey, PageMessage } from '../pages/page-messages.ts';
import type { WindowFrame } from './window-frame.ts';

/**
 * The contents of a window. It outlives the pages that are loaded into it, and stays the same when
 * the user's own browser takes the page over.
 */
export class AppPage implements HostPage {
  readonly port$ = new Subject<PagePort>();
  readonly openRequest$ = new Subject<OpenRequest>();
  readonly contextMenu$ = new Subject<ContextMenuRequest>();
  readonly loaded$ = new Subject<void>();
  readonly isDrawn$ = new BehaviorSubject(false);
  readonly keys$ = new Subject<PageKey>();
  /** Whether the page itself believes that it has the focus. */
  readonly focus$ = new BehaviorSubject(false);
  processId: number | undefined;

  readonly #messages$ = new Subject<PageMessage & { kind: 'channel' }>();
  readonly #pathOf: (url: string) => string | undefined;
  #link: PageLink | undefined;
  #subscription = new Subscription();
  #frame: WindowFrame | undefined;
  /**
   * The factor the page last reported. The setter doesn't touch it, so reading right after setting
   * still gives the old value until a 'zoom' message arrives.
   */
  #zoomFactor = 1;

  constructor(pathOf: (url: string) => string | undefined) {
    this.#pathOf = pathOf;
  }

  /** A page was loaded and has connected. */
  connect(link: PageLink) {
    this.#link?.replace();
    // Must come before the new subscriptions: ending the old one resets `focus$` and `isDrawn$`,
    // which would otherwise wipe out what the new page reports.
    this.#subscription.unsubscribe();
    this.#link = link;
    // This subscription holds the other two, so they end with it, on the next `connect` and also
    // when `port$` completes.
    this.#subscription = link.port$.subscribe((port) => this.port$.next(port));
    this.#subscription.add(link.messages$.subscribe((message) => this.#receive(message)));
    this.#subscription.add(() => {
      this.focus$.next(false);
      this.isDrawn$.next(false);
    });
  }

  setFrame(frame: WindowFrame | undefined) {
    this.#frame = frame;
  }

  get #tab(): BrowserTab | undefined {
    return this.#frame?.tab;
  }

  #receive(message: Exclude<PageMessage, { kind: `port${string}` }>) {
    switch (message.kind) {
      case 'channel':
        this.#messages$.next(message);
        break;
      case 'loaded':
        this.loaded$.next();
        break;
      case 'drawn':
        this.isDrawn$.next(true);
        break;
      case 'focus':
        this.focus$.next(message.isFocused);
        break;
      case 'zoom':
        this.#zoomFactor = message.factor;
        break;
      case 'open': {
        const { url, request } = message;
        this.openRequest$.next({ url, path: this.#pathOf(url), kind: request });
        break;
      }
      case 'context menu':
        this.contextMenu$.next(message.request);
        break;
      case 'key':
        this.keys$.next(message.key);
        break;
      default:
        // A new kind of message without a case above fails to compile here.
        message satisfies never;
    }
  }

  send(channel: string, ...values: unknown[]) {
    this.#link?.send({ kind: 'channel', channel, values });
  }

  receive(channel: string): Observable<unknown[]> {
    // Each subscriber gets its own copy of the array, so one that changes it doesn't affect the
    // others.
    return this.#messages$.pipe(
      filter((message) => message.channel === channel),
      map(({ values }) => [...values]),
    );
  }

  /** For pages in the user's own browser. */
  openInBrowser(url: string) {
    this.#link?.send({ kind: 'open', url });
  }

  setZoomLimits() {
    // Zoom by touch is off in every page of ours, whatever the limits.
  }

  get zoomFactor() {
    return this.#zoomFactor;
  }

  /** Goes to the browser's nearest step, and at least one step in the wanted direction. */
  set zoomFactor(wanted: number) {
    if (wanted === this.#zoomFactor) return;
    const isLarger = wanted > this.#zoomFactor;
    // From 1 to 1.3 the nearest steps are 1 and 1.25, two places apart, so the frame zooms in
    // twice. From 1 to 1.04 both are nearest to 1, and the minimum of one step below still moves
    // it.
    const steps = Math.abs(nearestZoomStep(wanted) - nearestZoomStep(this.#zoomFactor));
    for (let step = 0; step < Math.max(1, steps); step += 1) {
      this.#frame?.zoom(isLarger ? 'in' : 'out');
    }
  }

  get developerTools(): DeveloperTools {
    const tools = this.#tab?.developerTools;
    const report = (error: unknown) => console.error('Developer tools:', error);
    return {
      isOpen: tools?.isOpen ?? false,
      // Opening is not awaited, so a failure is logged here instead of becoming an unhandled
      // rejection.
      open: () => void tools?.open().catch(report),
      close: () => tools?.close(),
      inspect: (point) => void tools?.open(point).catch(report),
    };
  }

  cut = () => this.#edit('cut');
  copy = () => this.#edit('copy');
  paste = () => this.#edit('paste');
  pasteAndMatchStyle = () => this.#edit('pasteAndMatchStyle');
  selectAll = () => this.#edit('selectAll');
  undo = () => this.#edit('undo');
  redo = () => this.#edit('redo');

  #edit(command: EditCommand) {
    this.#tab?.edit(command);
  }
}

/** The factors that the browser steps through. */
const zoomSteps = [
  0.25, 0.33, 0.5, 0.67, 0.75, 0.8, 0.9, 1, 1.1, 1.25, 1.5, 1.75, 2, 2.5, 3, 4, 5,
] as const;

function nearestZoomStep(factor: number) {
  const distances = zoomSteps.map((step) => Math.abs(step - factor));
  // Of two equally near steps the smaller wins: 4.5 gives the index of 4. Factors beyond either
  // end give the outermost step.
  return distances.indexOf(Math.min(...distances));
}
