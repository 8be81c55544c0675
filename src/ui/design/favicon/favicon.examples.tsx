/*
 * Draws its sample icons on a canvas, so they need no network, and shows the icon at its default
 * size, at 24 pixels and with a fallback in its place.
 */
import type { Examples } from '../gallery/examples.ts';
import { Link } from '../icons/glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Cluster } from '../layout/cluster.tsx';
import { Favicon } from './favicon.tsx';

/** A drawn icon of so many pixels, as a site would send it. */
function drawIcon(pixels: number): string {
  const canvas = document.createElement('canvas');
  canvas.width = pixels;
  canvas.height = pixels;
  const context = canvas.getContext('2d');
  if (context) {
    context.fillStyle = '#057f4a';
    context.arc(pixels / 2, pixels / 2, pixels / 2, 0, Math.PI * 2);
    context.fill();
  }
  return canvas.toDataURL();
}

/**
 * Drawn once as the module loads, so a document has to exist by then.
 */
const large = drawIcon(64);
/**
 * One pixel is less than the 17 that the example asks for, so the image loads but the fallback is
 * what remains.
 */
const tiny = drawIcon(1);
const fallback = <UIIcon src={Link} size="small" />;

export const examples: Examples = {
  Favicon: () => (
    <Cluster gap="8">
      <Favicon src={large} />
      <Favicon src={large} size={24} />
      <Favicon src={tiny} minWidth={17} minHeight={17} fallback={fallback} />
      <Favicon src="" fallback={fallback} />
    </Cluster>
  ),
};
