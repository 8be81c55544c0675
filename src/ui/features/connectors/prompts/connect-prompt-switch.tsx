/*
 * Chooses the dialog that stands between the wish to connect an app and the connecting. Its owner
 * holds two states: the connector whose fields are asked for, and the type whose own prompt is
 * shown. The first wins if both are set, and setting either to undefined closes its dialog.
 * Monday, Salesforce and remote servers have prompts of their own here, other types go to the
 * generic one. The remote server's steps are kept locally and start over whenever it is mounted
 * anew.
 */
import { useState } from 'react';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { useGiveUp } from '../connect/browser-sign-ins.ts';
import type { Connector } from '../model/connector-records.ts';
import { MondayAdminPrompt, SalesforceAdminPrompt } from './admin-prompts.tsx';
import { ConnectorFieldPromptModal } from './connector-field-prompt-modal.tsx';
import {
  type ConnectPromptProps,
  GenericConnectPromptForType,
} from './generic-connect-prompt-for-type.tsx';
import { RemoteMcpConnectModal } from './remote-mcp-connect-modal.tsx';
import { RemoteMcpEducationModal } from './remote-mcp-education-modal.tsx';

export interface ConnectPromptSwitchProps {
  connectors: readonly Connector[];
  /** The connector whose fields are asked for. */
  useConnectPrompt: Connector | undefined;
  /** What the user has entered before, and the app has refused. */
  enteredValues?: Readonly<Record<string, string>> | undefined;
  setUseConnectPrompt: (connector: Connector | undefined) => void;
  onConnectPromptSubmit: (connector: Connector, values: Record<string, string>) => void;
  /** The type of the app whose own prompt is shown. */
  showCustomModal: string | undefined;
  setShowCustomModal: (type: string | undefined) => void;
  onConnect: ConnectPromptProps['onConnect'];
}

/** Shows what an app needs before it is connected. */
export function ConnectPromptSwitch({
  connectors,
  useConnectPrompt: asked,
  enteredValues,
  setUseConnectPrompt,
  onConnectPromptSubmit,
  showCustomModal: type,
  setShowCustomModal,
  onConnect,
}: ConnectPromptSwitchProps) {
  // Cancelling clears this state alone; if a type is set as well, its prompt appears next.
  if (asked) {
    return (
      <ConnectorFieldPromptModal
        connector={asked}
        enteredValues={enteredValues}
        onSubmit={(values) => onConnectPromptSubmit(asked, values)}
        onCancel={() => setUseConnectPrompt(undefined)}
      />
    );
  }
  const connector = connectors.find(({ id_attrs }) => id_attrs?.type === type);
  // Without a type the search could still hit a connector that has none, as undefined equals
  // undefined, so the type is checked too. A type that isn't in the list shows nothing.
  if (!type || !connector) return null;
  const close = () => setShowCustomModal(undefined);
  // Closes first, so the prompt is gone while the app answers. These apps have nothing to enter,
  // hence the empty values.
  const connectNow = () => {
    close();
    void onConnect(connector, {});
  };
  switch (type) {
    case 'custom.monday':
      return <MondayAdminPrompt onContinue={connectNow} onCancel={close} />;
    case 'salesforce':
      return <SalesforceAdminPrompt onContinue={connectNow} onCancel={close} />;
    case 'remote_mcp':
      return <RemoteServerPrompts connector={connector} onConnect={onConnect} onCancel={close} />;
    default:
      return (
        <GenericConnectPromptForType
          connectorName={type}
          connectors={connectors}
          onConnect={onConnect}
          onCancel={close}
        />
      );
  }
}

/** First what such servers are, then where this one is. */
function RemoteServerPrompts({
  connector,
  onConnect,
  onCancel,
}: Omit<ConnectPromptProps, 'connectors'> & { connector: Connector }) {
  // Goes from 'education' to 'form' to 'connecting', and back to 'form' if that fails. Success has
  // no step, as the dialog then closes.
  const [step, setStep] = useState<'education' | 'form' | 'connecting'>('education');
  // Undefined when there is nothing to give up, which the dialog learns through `canGiveUp`.
  const giveUp = useGiveUp(connector);
  const isShown = useIsShown();
  if (step === 'education') {
    return (
      <RemoteMcpEducationModal
        connector={connector}
        onContinue={() => setStep('form')}
        onCancel={onCancel}
      />
    );
  }
  return (
    <RemoteMcpConnectModal
      connector={connector}
      isLoading={step === 'connecting'}
      canGiveUp={giveUp !== undefined}
      onCancel={() => {
        // Ends the attempt before the dialog goes, so that closing it doesn't leave a sign-in
        // waiting.
        giveUp?.();
        onCancel();
      }}
      onSubmit={(params) => {
        // Set before the call, so the form shows that it's busy from the start.
        setStep('connecting');
        void onConnect(connector, { ...params }).then((isConnected) => {
          // After a failure the form comes back for another try. After success the prompt closes,
          // but only if it is still shown: by then the user may have closed it and opened another,
          // which `onCancel` would close instead.
          if (!isConnected) setStep('form');
          else if (isShown.current) onCancel();
        });
      }}
    />
  );
}
