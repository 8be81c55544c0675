import { type ComponentType, lazy } from 'react';
import type { FeatureConfig } from '../state/feature-config.ts';
import { getDottedExtension, model3dExtensions } from '../state/file-extensions.ts';
import type { PreviewState } from '../state/preview-state.ts';
import { PreviewType } from '../state/preview-type.ts';
import type { RendererProps } from './renderer-props.ts';

type Renderer = ComponentType<RendererProps>;

/** Loads the module of a kind when the first file of that kind is opened. */
const load = (importModule: () => Promise<{ Renderer: Renderer }>) =>
  lazy(async () => ({ default: (await importModule()).Renderer }));

const TextRenderer = load(() => import('../text/renderer.tsx'));

/** What draws a file; undefined when nothing can. */
export function chooseRenderer(
  { previewType }: PreviewState,
  fileName: string | undefined,
  { enable_three_dimensional_previews: has3d }: FeatureConfig,
): Renderer | undefined {
  const extension = getDottedExtension(fileName).toLowerCase();
  switch (previewType) {
    case PreviewType.Text:
      return TextRenderer;
    case PreviewType.ThreeDimensional:
      return has3d && model3dExtensions.has(extension) ? undefined : undefined;
    default:
      return undefined;
  }
}
