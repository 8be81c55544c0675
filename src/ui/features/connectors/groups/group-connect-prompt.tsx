/*
 * Draws the prompt that comes before a suite's sign-in, and nothing while it isn't wanted. It
 * holds no state: visibility, loading and both handlers come from the caller's useGroupConnection.
 */
import { GenericConnectPrompt } from '../prompts/generic-connect-prompt.tsx';
import type { ConnectorGroup } from './connector-groups.tsx';
import type { useGroupConnection } from './use-group-connection.ts';

export interface GroupConnectPromptProps {
  group: ConnectorGroup;
  /**
   * Pass the very result that the starting button uses; a second call of the hook would be
   * separate from it.
   */
  connection: ReturnType<typeof useGroupConnection>;
}

/** What the user is told before they connect a suite. Draw it beside whatever begins that. */
export function GroupConnectPrompt({ group, connection }: GroupConnectPromptProps) {
  if (!connection.showConnectPrompt) return null;
  return (
    <GenericConnectPrompt
      onConnect={connection.handleModalConnect}
      onCancel={connection.handleModalCancel}
      isLoading={connection.isLoading}
      connectorName={group.title}
      connectorIcon={<group.logo size={34} />}
      showPermissionsPreview={group.groupId === 'google_suite'}
      veskConnectorId={group.groupId}
    />
  );
}
