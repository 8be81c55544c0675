import { useTheme } from '#ui/design/theme/use-theme.ts';
import type {
  ConnectorLogo,
  ConnectorLogoProps,
} from '#ui/icons/connector-logos/connector-logo.tsx';
import { VeskLogoBright, VeskLogoDark } from '#ui/icons/connector-logos/drawn-logos.tsx';
import { GitHubDarkLogo, GitHubLogo } from '#ui/icons/connector-logos/outline-logos.ts';

/** Signs of one dark colour, which would vanish in dark mode: there a bright one takes their place. */
export function VeskModeLogo(props: ConnectorLogoProps) {
  return <ModeLogo {...props} Light={VeskLogoBright} Dark={VeskLogoDark} />;
}

export function GitHubModeLogo(props: ConnectorLogoProps) {
  return <ModeLogo {...props} Light={GitHubLogo} Dark={GitHubDarkLogo} />;
}

interface ModeLogoProps extends ConnectorLogoProps {
  Light: ConnectorLogo;
  Dark: ConnectorLogo;
}

function ModeLogo({ Light, Dark, ...props }: ModeLogoProps) {
  const Logo = useTheme().mode === 'dark' ? Dark : Light;
  return <Logo {...props} />;
}
