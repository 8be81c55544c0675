/*
 * Connects a whole group of apps through one row. useGroupConnection holds the state, and the same
 * connection object drives both the row and the prompt beside it, so a click on the row and the
 * prompt work on one attempt.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import {
  type ConnectorGroup,
  GroupConnectPrompt,
  useGroupConnection,
} from '#ui/features/connectors/entry.ts';
import { ConnectionRow } from './connection-row.tsx';

const options = { eventProps: { featureLine: 'onboarding' } } as const;

export interface SuiteCardProps {
  group: ConnectorGroup;
  /** An attempt to connect it has ended. The user has been told how. */
  onOutcome?: (isSuccess: boolean) => void;
}

/** A suite of apps as a row. */
export function SuiteCard({ group, onOutcome }: SuiteCardProps) {
  const { t } = useTranslation();
  // onOutcome is passed along with the options, so the hook and not this component reports how an
  // attempt ended.
  const connection = useGroupConnection(group, { ...options, onOutcome });
  const { isConnected, isLoading, handleConnect } = connection;
  const Logo = group.logo;
  return (
    <>
      <ConnectionRow
        type={group.groupId}
        name={group.title}
        description={isLoading ? t('onboarding_spinner_text') : group.description}
        icon={<Logo size={28} />}
        isConnected={isConnected}
        isLoading={isLoading}
        onConnect={handleConnect}
      />
      <GroupConnectPrompt group={group} connection={connection} />
    </>
  );
}
