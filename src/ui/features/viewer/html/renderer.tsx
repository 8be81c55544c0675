import DOMPurify from 'dompurify';
import { type MouseEvent, useEffect, useMemo, useRef } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { prose } from '#ui/design/prose/prose.css.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { selectAllWithin } from '../controls/copy-all.ts';
import { useOpenLink } from '../controls/use-open-link.ts';
import { useTakeLostFocus } from '../controls/use-take-lost-focus.ts';
import { useFetchFailure } from '../errors/use-fetch-failure.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import { EmptyFile } from '../preview/empty-file.tsx';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { webPageQuery } from '../queries/web-page-query.ts';
import { PreviewType } from '../state/preview-type.ts';
import type { TableViewProps } from '../table/table-view.tsx';
import { buildForeignPage } from './foreign-page.ts';
import * as styles from './html.css.ts';

const TableView = latePart<TableViewProps>(
  async () => (await import('../table/table-view.tsx')).TableView,
  ViewerLoading,
);

/** A web page, or what the cloud has drawn as one: tables, and texts with headings and lists. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError, fileMetadata } = props;
  const { data, error } = webPageQuery.useQuery({ previewKey, previewMetadata });
  useLogDownloadStep(previewSessionId, data !== undefined);
  useFetchFailure(error, setLocalError);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  if (data === undefined) return <ViewerLoading />;
  if (fileMetadata.size === 0 || data.trim() === '') return <EmptyFile onShown={report} />;
  const name = fileMetadata.file_name;
  const isTable = previewMetadata.previewType === PreviewType.Excel;
  if (isTable && data.length > largePage) {
    return <TableView html={data} name={name} onShown={report} setLocalError={setLocalError} />;
  }
  const Page = drawnTypes.has(previewMetadata.previewType) ? DrawnPage : ForeignPage;
  return <Page html={data} name={name} isTable={isTable} onShown={report} />;
}

/** Letters of a page whose elements would hold up the window. */
const largePage = 300_000;

/** The cloud has made a page of them; everything else is somebody's own. */
const drawnTypes: ReadonlySet<PreviewType> = new Set([PreviewType.Excel, PreviewType.Text]);

interface PageProps {
  html: string;
  name: string;
  isTable: boolean;
  onShown: () => void;
}

/** As its author made it. */
function ForeignPage({ html, name, onShown }: PageProps) {
  const page = useMemo(() => buildForeignPage(html), [html]);
  return <iframe className={styles.frame} title={name} sandbox="" srcDoc={page} onLoad={onShown} />;
}

/** Looks like all texts here. */
function DrawnPage({ html, name, isTable, onShown }: PageProps) {
  const ref = useRef<HTMLElement>(null);
  const openLink = useOpenLink();
  useTakeLostFocus(ref);
  const safe = useMemo(() => cleanPage(html), [html]);
  useEffect(onShown, [onShown]);
  const followLink = (event: MouseEvent<HTMLElement>) => {
    const link = event.target instanceof Element && event.target.closest('a[href]');
    if (!link) return;
    event.preventDefault();
    const address = link.getAttribute('href') ?? '';
    if (address.startsWith('#')) findPlace(event.currentTarget, address)?.scrollIntoView();
    else openLink(address);
  };
  return (
    <section
      ref={ref}
      className={styles.scroller}
      aria-label={name}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls by keyboard
      tabIndex={0}
      onClick={followLink}
      onKeyDown={selectAllWithin}
    >
      <article
        className={joinClasses(prose, isTable ? styles.sheet : styles.paper)}
        // biome-ignore lint/security/noDangerouslySetInnerHtml: it is sanitized
        dangerouslySetInnerHTML={{ __html: safe }}
      />
    </section>
  );
}

function cleanPage(html: string): string {
  return DOMPurify.sanitize(html, {
    // The pictures of others would tell them who reads the text.
    FORBID_TAGS: ['img', 'style', 'form'],
    FORBID_ATTR: ['style'],
    // Headings are named by their words, which may be those of something in our own page.
    SANITIZE_NAMED_PROPS: true,
  });
}

/** Where a link within the text leads, if there is such a place. */
function findPlace(page: HTMLElement, address: string): Element | null {
  const name = decodeName(address.slice(1));
  return page.querySelector(`[id="${CSS.escape(`user-content-${name}`)}"]`);
}

function decodeName(name: string): string {
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}
