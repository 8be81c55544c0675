import type {
  ConnectorLogo,
  ConnectorLogoProps,
} from '#ui/icons/connector-logos/connector-logo.tsx';
import { latePart } from '#ui/page/late-part.tsx';

type Name = keyof typeof import('#ui/icons/connector-logos/further-logos.ts');

const LaterLogo = latePart<ConnectorLogoProps & { name: Name }>(async () => {
  try {
    const logos = await import('#ui/icons/connector-logos/further-logos.ts');
    return ({ name, size }) => logos[name]({ size });
  } catch {
    // A page without some logos is better than none.
    return undefined;
  }
}, PlaceOfLogo);

/** The logo of an app that few have: they all come with the first of them. */
export function laterLogo(name: Name): ConnectorLogo {
  return ({ size }) => <LaterLogo name={name} size={size} />;
}

function PlaceOfLogo({ size = 24 }: ConnectorLogoProps) {
  return <svg width={size} height={size} aria-hidden="true" />;
}
