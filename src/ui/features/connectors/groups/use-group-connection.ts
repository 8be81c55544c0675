/*
 * Holds the state behind a suite's connect prompt: opening it, running the attempt from it, and
 * giving up. Whether the suite is connected is read from the shared atom, not from the attempt's
 * result.
 */
import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useGiveUp } from '../connect/browser-sign-ins.ts';
import type { ConnectEventOptions } from '../connect/connect-events.ts';
import { showOutcome } from '../parts/show-outcome.tsx';
import { type ConnectorGroup, connectedConnectorGroupsAtom } from './connector-groups.tsx';
import { useConnectGroupConnector } from './use-connect-group-connector.ts';

export interface GroupConnectionOptions extends ConnectEventOptions {
  /** Called when an attempt has ended and the user has been told how. */
  onOutcome?: ((isSuccess: boolean) => void) | undefined;
}

/** How a suite stands, and how it is connected: first a prompt, then the sign-in. */
export function useGroupConnection(
  group: ConnectorGroup,
  { onOutcome, ...options }: GroupConnectionOptions = {},
) {
  const connect = useConnectGroupConnector(options);
  // A suite without connectors passes no arguments. The result may be undefined, hence the
  // optional call on cancelling.
  const giveUp = useGiveUp(...(group.connectors ?? []));
  const isConnected = useAtomValue(connectedConnectorGroupsAtom)[group.groupId] === true;
  const [showConnectPrompt, setShowConnectPrompt] = useState(false);
  const [isLoading, setLoading] = useState(false);
  return {
    isConnected,
    isLoading,
    showConnectPrompt,
    handleConnect: () => setShowConnectPrompt(true),
    handleModalCancel() {
      giveUp?.();
      setShowConnectPrompt(false);
    },
    // The prompt stays open while the attempt runs and closes however it ends. If `connect`
    // throws, neither the message nor `onOutcome` comes, and the caller gets the rejection.
    async handleModalConnect() {
      setLoading(true);
      try {
        const { message, success } = await connect(group);
        showOutcome(message, success);
        onOutcome?.(success);
      } finally {
        setLoading(false);
        setShowConnectPrompt(false);
      }
    },
  };
}
