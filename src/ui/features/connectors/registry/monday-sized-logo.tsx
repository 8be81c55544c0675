import type { ConnectorLogoProps } from '#ui/icons/connector-logos/connector-logo.tsx';
import { MondayLogo } from '#ui/icons/connector-logos/mark-logos.ts';

/** This logo alone takes the properties of an image instead of a size. */
export function MondaySizedLogo({ size = 24 }: ConnectorLogoProps) {
  return <MondayLogo width={size} height={size} />;
}
