/*
 * Prompts for one type of connector, starts its connection and decides when the prompt goes away.
 * Connecting moves the step from 'asking' to 'connecting', and the settled promise moves it to
 * 'ended'. Once the shared connection state no longer says loading either, an effect closes the
 * prompt through onCancel.
 */
import { useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';
import { useGiveUp } from '../connect/browser-sign-ins.ts';
import { connectorsByTypeAtom } from '../model/connection-states.ts';
import type { Connector } from '../model/connector-records.ts';
import { AppIcon } from '../parts/app-icon.tsx';
import { connectorRegistry, getConnectorType } from '../registry/connector-registry.ts';
import { GenericConnectPrompt } from './generic-connect-prompt.tsx';

export interface ConnectPromptProps {
  connectors: readonly Connector[];
  onConnect: (connector: Connector, values: Readonly<Record<string, string>>) => Promise<unknown>;
  onCancel: () => void;
}

export interface GenericConnectPromptForTypeProps extends ConnectPromptProps {
  /** A type of connectors. */
  connectorName: string;
}

/** The prompt of an app that needs nothing special. It stays until the app is connected, or isn't. */
export function GenericConnectPromptForType({
  connectorName: type,
  connectors,
  onConnect,
  onCancel,
}: GenericConnectPromptForTypeProps) {
  const entry = connectorRegistry[getConnectorType(type)];
  const connector = connectors.find(({ id_attrs }) => id_attrs?.type === type);
  const giveUp = useGiveUp(connector);
  const isConnecting = useAtomValue(connectorsByTypeAtom).get(type)?.loading ?? false;
  const [step, setStep] = useState<'asking' | 'connecting' | 'ended'>('asking');
  // The promise may settle while the shared state still says loading, so closing waits for both.
  const isOver = step === 'ended' && !isConnecting;
  useEffect(() => {
    if (isOver) onCancel();
  }, [isOver, onCancel]);
  // Has to stay below the hooks, which React needs in the same order on each render.
  if (!entry || !connector) return null;
  return (
    <GenericConnectPrompt
      connectorName={entry.displayName}
      connectorIcon={<AppIcon type={type} branding={connector.branding} size={34} />}
      veskConnectorId={type}
      isLoading={step !== 'asking'}
      onCancel={() => {
        // Comes before closing, and is left out when there is nothing to give up.
        giveUp?.();
        onCancel();
      }}
      onConnect={() => {
        setStep('connecting');
        // Runs after success and failure alike, so a failed attempt ends the prompt too.
        void onConnect(connector, {}).finally(() => setStep('ended'));
      }}
    />
  );
}
