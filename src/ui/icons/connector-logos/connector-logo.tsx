import type { ComponentType } from 'react';
import { type Drawing, DrawingContent } from '../drawing/drawing.tsx';

export interface ConnectorLogoProps {
  /** Pixels. */
  size?: number;
}

export type ConnectorLogo = ComponentType<ConnectorLogoProps>;

/** `name` ends in "Logo". */
export function createLogo(name: string, drawing: Drawing, defaultSize = 24): ConnectorLogo {
  const slug = name
    .replace(/Logo$/, '')
    .replace(/(?!^)[A-Z]/g, '-$&')
    .toLowerCase();
  // All instances write the same ids with the same gradients, so it doesn't matter whose is found.
  const ids = (drawing.definitions ?? []).map(
    ({ type }, index) => `${slug}_svg__paint${index}_${type}`,
  );

  // biome-ignore lint/correctness/noComponentHookFactories: called once for each logo, as modules load
  function Logo({ size = defaultSize }: ConnectorLogoProps) {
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
  Logo.displayName = name;
  return Logo;
}
