import type { ReactElement } from 'react';
import { type Drawing, DrawingContent } from '../drawing/drawing.tsx';
import { useUniqueInlineId } from '../drawing/use-unique-inline-id.ts';

export interface ConnectorLogoProps {
  /** Pixels. */
  size?: number;
}

/** Has no hooks of its own, so that it may also be called for a ready element. */
export type ConnectorLogo = (props: ConnectorLogoProps) => ReactElement;

/** `name` is that of the component. */
export function createLogo(name: string, drawing: Drawing, defaultSize = 24): ConnectorLogo {
  const slug = name
    .replace(/Logo$/, '')
    .replace(/(?!^)[A-Z]/g, '-$&')
    .toLowerCase();

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each logo, as modules load
  function Logo({ size = defaultSize }: ConnectorLogoProps) {
    return <DrawnLogo slug={slug} drawing={drawing} size={size} />;
  }
  Logo.displayName = name;
  return Logo;
}

interface DrawnLogoProps {
  slug: string;
  drawing: Drawing;
  size: number;
}

function DrawnLogo({ slug, drawing, size }: DrawnLogoProps) {
  const suffix = useUniqueInlineId();
  const ids = (drawing.definitions ?? []).map(
    ({ type }, index) => `${slug}_svg__paint${index}_${type}${suffix}`,
  );
  return (
    <svg
      xmlns="http://www.w3.org/2000/svg"
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      aria-hidden="true"
    >
      <DrawingContent drawing={drawing} ids={ids} />
    </svg>
  );
}
