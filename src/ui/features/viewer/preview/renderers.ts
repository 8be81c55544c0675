/*
 * Decides which component draws a file, by its preview type first and then by name, extension,
 * features and editing. The renderers are late parts, so choosing one doesn't need its module to
 * be there yet. chooseRenderer serves the real choice, and prepareRenderer runs the same choice on
 * a guess from the file name to load the module early.
 */
import type { ComponentType } from 'react';
import { type LatePart, latePart } from '#ui/page/late-part.tsx';
import { hasPages, isWebTable } from '../queries/document-data.ts';
import { defaultFeatureConfig, type FeatureConfig } from '../state/feature-config.ts';
import { getDottedExtension, model3dExtensions } from '../state/file-extensions.ts';
import type { PreviewState } from '../state/preview-state.ts';
import { getPreviewType, PreviewType } from '../state/preview-type.ts';
import type { RendererProps } from './renderer-props.ts';
import { ViewerLoading } from './viewer-loading.tsx';

type Renderer = LatePart<RendererProps>;

/** The module of a kind comes when the first file of that kind is opened. */
const load = (importModule: () => Promise<{ Renderer: ComponentType<RendererProps> }>): Renderer =>
  latePart(async () => (await importModule()).Renderer, ViewerLoading);

const ArchiveRenderer = load(() => import('../archive/renderer.tsx'));
const CloudDocumentRenderer = load(() => import('../cloud-document/renderer.tsx'));
const DocumentRenderer = load(() => import('../document/renderer.tsx'));
const HtmlRenderer = load(() => import('../html/renderer.tsx'));
const ImageRenderer = load(() => import('../image/renderer.tsx'));
const LinkRenderer = load(() => import('../link/renderer.tsx'));
const MediaRenderer = load(() => import('../media/renderer.tsx'));
const ModelRenderer = load(() => import('../model-3d/renderer.tsx'));
const TextRenderer = load(() => import('../text/renderer.tsx'));

export interface RendererChoice {
  preview: PreviewState;
  fileName: string | undefined;
  featureConfig: FeatureConfig;
  /** An editor is open, which can't work on pages that the cloud has drawn. */
  isEditing: boolean;
}

/** What draws a file; undefined when nothing can. */
export function chooseRenderer(choice: RendererChoice): Renderer | undefined {
  const { preview, fileName, featureConfig } = choice;
  // The name's extension wins; the cloud's is used when the name gives none. Letter case is evened
  // out where the extension is compared.
  const extension = getDottedExtension(fileName) || (preview.file_type_extension ?? '');
  switch (preview.previewType) {
    case PreviewType.Archive:
      return ArchiveRenderer;
    case PreviewType.Audio:
    case PreviewType.Video:
      return MediaRenderer;
    case PreviewType.CloudDoc:
      // The order matters: redirect wins over whatever the cloud has drawn, then tables go to the
      // HTML renderer, and the document renderer is left for files with pages. Without pages it's
      // the cloud document's own renderer again.
      if (featureConfig.cloud_doc_preview_mode === 'redirect') return CloudDocumentRenderer;
      if (isWebTable(preview, fileName)) return HtmlRenderer;
      return hasPages(preview, fileName) ? DocumentRenderer : CloudDocumentRenderer;
    case PreviewType.Excel:
    case PreviewType.RawHTML:
      return HtmlRenderer;
    case PreviewType.Image:
      return ImageRenderer;
    case PreviewType.Linkfile:
      return LinkRenderer;
    case PreviewType.SsrDoc:
      return DocumentRenderer;
    case PreviewType.Text:
      return isDrawnAsPage(choice, extension) ? HtmlRenderer : TextRenderer;
    case PreviewType.ThreeDimensional: {
      const isKnown = model3dExtensions.has(extension.toLowerCase());
      // Both are needed, the feature and an extension in the known set. Otherwise the file counts
      // as one that nothing can draw.
      return featureConfig.enable_three_dimensional_previews && isKnown ? ModelRenderer : undefined;
    }
    // Loading and Error end here too, as they have no renderer.
    default:
      return undefined;
  }
}

/** Loads what will probably draw a file, before the cloud has said what it is. */
export function prepareRenderer(fileName: string): void {
  // Just the type is guessed. As there is no preview_url yet, a .md file prepares the text
  // renderer, even if it's drawn as a page later.
  const preview = { previewType: getPreviewType(undefined, fileName) };
  const featureConfig = defaultFeatureConfig;
  chooseRenderer({ preview, fileName, featureConfig, isEditing: false })?.prepare();
}

/** Texts that the cloud can draw as they are meant. */
const drawnTexts: ReadonlySet<string> = new Set(['.md', '.markdown']);

function isDrawnAsPage(
  { preview, featureConfig, isEditing }: RendererChoice,
  extension: string,
): boolean {
  // All four must hold. A file notes.MD whose preview_url has the path /a/notes.html is drawn as a
  // page, until an editor opens. The path is compared without its query, and an address that can't
  // be parsed counts as no page.
  return (
    featureConfig.previews_2026_04_06_enable_html_md === 'V1' &&
    drawnTexts.has(extension.toLowerCase()) &&
    URL.parse(preview.preview_url ?? '')?.pathname.endsWith('.html') === true &&
    !isEditing
  );
}
