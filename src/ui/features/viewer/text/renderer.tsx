import { useEffect, useMemo, useRef, useState } from 'react';
import { loadCodeLanguage } from '#ui/design/prose/code-pieces.ts';
import { selectAllWithin } from '../controls/copy-all.ts';
import { useTakeLostFocus } from '../controls/use-take-lost-focus.ts';
import { useFetchFailure } from '../errors/use-fetch-failure.ts';
import { useLogDownloadStep, useRenderSucceededReporter } from '../logging/use-lifecycle-log.ts';
import { EmptyFile } from '../preview/empty-file.tsx';
import type { RendererProps } from '../preview/renderer-props.ts';
import { ViewerLoading } from '../preview/viewer-loading.tsx';
import { textFileQuery } from '../queries/text-file-query.ts';
import { getFileExtension } from '../state/file-extensions.ts';
import { useViewerValue } from '../state/viewer-store.ts';
import { usePreviewText } from './decode-preview-text.ts';
import * as styles from './text.css.ts';
import { TextBlockView } from './text-block-view.tsx';
import { splitIntoBlocks } from './text-blocks.ts';
import { areLineNumbersHiddenAtom } from './text-state.ts';

/** A text with the numbers of its lines. Code has its colours. */
export function Renderer(props: RendererProps) {
  const { previewKey, previewMetadata, previewSessionId, setLocalError, fileMetadata } = props;
  const { data, error } = textFileQuery.useQuery({ previewKey, previewMetadata });
  useLogDownloadStep(previewSessionId, data !== undefined);
  useFetchFailure(error, setLocalError);
  const text = usePreviewText(previewKey, data);
  const report = useRenderSucceededReporter(previewSessionId, props.onRenderSucceeded);
  if (text === undefined) return <ViewerLoading />;
  if (text.trim() === '') return <EmptyFile onShown={report} />;
  return <TextView text={text} name={fileMetadata.file_name} onShown={report} />;
}

interface TextViewProps {
  text: string;
  name: string;
  onShown: () => void;
}

function TextView({ text, name, onShown }: TextViewProps) {
  const ref = useRef<HTMLElement>(null);
  const blocks = useMemo(() => splitIntoBlocks(text), [text]);
  const shownBlocks = useGrowingCount(blocks.length);
  const language = useLanguage(getFileExtension(name));
  useTakeLostFocus(ref);
  useEffect(onShown, [onShown]);
  return (
    <section
      ref={ref}
      className={styles.text}
      aria-label={name}
      data-no-numbers={useViewerValue(areLineNumbersHiddenAtom) || undefined}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls by keyboard
      tabIndex={0}
      onKeyDown={selectAllWithin}
    >
      {blocks.slice(0, shownBlocks).map((block, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a text is never changed
        <TextBlockView key={index} block={block} language={language} />
      ))}
    </section>
  );
}

/** Fills the screen. */
const firstBlocks = 4;
/** So many more can be made in a frame beside everything else. */
const mostNewBlocks = 64;

/** The begin of a long text is there at once; the rest comes with the next frames. */
function useGrowingCount(all: number): number {
  const [count, setCount] = useState(firstBlocks);
  useEffect(() => {
    if (count >= all) return;
    const frame = requestAnimationFrame(() => setCount(count + Math.min(count, mostNewBlocks)));
    return () => cancelAnimationFrame(frame);
  }, [count, all]);
  return count;
}

/** Undefined until its colours are loaded, and for what has none. */
function useLanguage(extension: string): string | undefined {
  const [loaded, setLoaded] = useState<string>();
  useEffect(() => {
    void loadCodeLanguage(extension).then((isThere) => isThere && setLoaded(extension));
  }, [extension]);
  return loaded === extension ? loaded : undefined;
}
