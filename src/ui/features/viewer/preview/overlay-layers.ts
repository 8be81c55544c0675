import { type ComponentType, createElement, type ReactNode, type RefObject } from 'react';
import type { PreviewType } from '../state/preview-type.ts';
import type { OverlayEditor } from './renderer-props.ts';

/** What an editor draws over a preview, or in its place. */
export interface OverlayLayerUI {
  Layer: ComponentType<OverlayLayerProps>;
  shouldReplacePreview?: boolean;
  /** The layers that are drawn, from the lowest to the highest. Its own is "pluginOverlay". */
  allowLayers?: readonly string[];
}

export interface OverlayLayerProps {
  previewType: PreviewType;
  ui: { scaleFactor: number };
  layer: {
    /** Of the page or picture itself. */
    dimensions: { width: number; height: number };
    pageIndex?: number;
    viewportRef: RefObject<HTMLElement | null>;
  };
  displayLayers: Layers;
  activationParams?: Readonly<Record<string, unknown>> | undefined;
}

type Layers = Readonly<Record<string, ReactNode>>;

/** The layers of a page or picture from the lowest to the highest, with that of an editor. */
export function composeLayers(
  layers: Layers,
  overlay: OverlayEditor | undefined,
  props: Omit<OverlayLayerProps, 'displayLayers'>,
): ReactNode[] {
  const { Layer, shouldReplacePreview, allowLayers } = overlay?.layerUI ?? {};
  if (!Layer) return Object.values(layers);
  const pluginOverlay = createElement(Layer, {
    ...props,
    key: 'pluginOverlay',
    displayLayers: layers,
  });
  if (shouldReplacePreview) return [pluginOverlay];
  const all: Layers = { ...layers, pluginOverlay };
  return allowLayers ? allowLayers.map((name) => all[name]) : Object.values(all);
}
