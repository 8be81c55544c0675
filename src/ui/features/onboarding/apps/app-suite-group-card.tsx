import { useTranslation } from '#i18n/use-translation.ts';
import {
  AppIcon,
  type ConnectorGroup,
  GroupConnectPrompt,
  useGroupConnection,
} from '#ui/features/connectors/entry.ts';
import * as styles from './apps.css.ts';
import { OnboardingConnectionRow } from './onboarding-connection-row.tsx';

const options = { eventProps: { featureLine: 'onboarding' } } as const;

export interface AppSuiteGroupCardProps {
  group: ConnectorGroup;
  /** For suites beside each other: each shows its apps instead of its maker. */
  isUpright?: boolean;
  /** An attempt to connect it has ended. The user has been told how. */
  onOutcome?: (isSuccess: boolean) => void;
}

/** A suite of apps, which one sign-in connects. */
export function AppSuiteGroupCard({ group, isUpright = false, onOutcome }: AppSuiteGroupCardProps) {
  const { t } = useTranslation();
  const connection = useGroupConnection(group, { ...options, onOutcome });
  const { isConnected, isLoading, handleConnect } = connection;
  const Logo = group.logo;
  return (
    <>
      <OnboardingConnectionRow
        type={group.groupId}
        name={group.title}
        description={isLoading ? t('onboarding_spinner_text') : group.description}
        icon={isUpright ? <MemberLogos connectors={group.connectors} /> : <Logo size={28} />}
        isUpright={isUpright}
        isConnected={isConnected}
        isLoading={isLoading}
        onConnect={handleConnect}
      />
      <GroupConnectPrompt group={group} connection={connection} />
    </>
  );
}

const mostLogos = 3;

function MemberLogos({ connectors }: Pick<ConnectorGroup, 'connectors'>) {
  return (
    <span className={styles.logos}>
      {connectors.slice(0, mostLogos).map(({ id_attrs, branding }) => (
        <AppIcon key={id_attrs?.type} type={id_attrs?.type} branding={branding} size={24} />
      ))}
    </span>
  );
}
