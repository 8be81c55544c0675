import { SystemBanner } from '#ui/design/banner/system-banner.tsx';
import { type NetworkErrorProps, useNetworkErrorParts } from './network-error-parts.tsx';

/**
 * The same for whoever is at work: it leaves them the keyboard and all that can be done without the
 * cloud.
 */
export function NetworkBanner(props: NetworkErrorProps) {
  const variants = { retry: 'outline', secondary: 'borderless' } as const;
  const { title, message, buttons } = useNetworkErrorParts(props, variants);
  return (
    <SystemBanner tone="warning" borderRadius="None" withTitle={title} withActions={buttons}>
      {message}
    </SystemBanner>
  );
}
