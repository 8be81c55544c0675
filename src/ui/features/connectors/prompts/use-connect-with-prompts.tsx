import { useAtomValue } from 'jotai';
import { type ReactNode, useCallback, useState } from 'react';
import { isKnownConnectorType } from '#api/connector-names.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import type { ConnectEventOptions } from '../connect/connect-events.ts';
import type { ConnectResult } from '../connect/connect-result.ts';
import { useConnectConnector } from '../connect/use-connect-connector.ts';
import { connectorsAtom } from '../model/connection-states.ts';
import type { Connector } from '../model/connector-records.ts';
import { showOutcome } from '../parts/show-outcome.tsx';
import type { ConnectPromptSwitchProps } from './connect-prompt-switch.tsx';

/** Most who could connect an app don't. */
const ConnectPromptSwitch = latePart<ConnectPromptSwitchProps>(
  async () => (await import('./connect-prompt-switch.tsx')).ConnectPromptSwitch,
);

export interface ConnectWithPromptsOptions extends ConnectEventOptions {
  onConnected?: (connector: Connector, result: ConnectResult) => void;
}

/**
 * Connects an app after the questions and explanations that it needs, and tells the user how it went.
 * Draw the prompts somewhere in your component.
 *
 *     const { connect, prompts } = useConnectWithPrompts();
 */
export function useConnectWithPrompts({
  eventProps,
  onConnected,
}: ConnectWithPromptsOptions = {}): {
  /** `isPrivate`: the user's own account beside the one that their team has connected. */
  connect: (connector: Connector, isPrivate?: boolean) => void;
  prompts: ReactNode;
} {
  const connectNow = useConnectConnector(eventProps ? { eventProps } : {});
  const { data: connectors } = useAtomValue(connectorsAtom);
  const [asked, setAsked] = useState<Connector>();
  const [refusedValues, setRefusedValues] = useState<Readonly<Record<string, string>>>();
  const isShown = useIsShown();
  const [promptedType, setPromptedType] = useState<string>();

  const connectAndTell = useCallback(
    async (
      connector: Connector,
      values?: Readonly<Record<string, string>>,
      isPrivate?: boolean,
    ) => {
      const hasValues = values && Object.keys(values).length > 0;
      const promptValues = hasValues ? values : undefined;
      const result = await connectNow(connector, promptValues, undefined, isPrivate);
      showOutcome(result.message, result.success);
      if (result.success) onConnected?.(connector, result);
      return result.success;
    },
    [connectNow, onConnected],
  );
  const connect = useCallback(
    (connector: Connector, isPrivate = false) => {
      const type = connector.id_attrs?.type ?? '';
      // Users know the app when their team has it.
      setRefusedValues(undefined);
      if (isPrivate) void connectAndTell(connector, undefined, true);
      else if (connector.auth_details?.prompt_configuration) setAsked(connector);
      else if (isKnownConnectorType(type) || type === 'remote_mcp') setPromptedType(type);
      else void connectAndTell(connector);
    },
    [connectAndTell],
  );
  const prompts = (asked || promptedType) && (
    <ConnectPromptSwitch
      connectors={connectors}
      useConnectPrompt={asked}
      enteredValues={refusedValues}
      setUseConnectPrompt={setAsked}
      onConnectPromptSubmit={async (connector, values) => {
        setAsked(undefined);
        const isConnected = await connectAndTell(connector, values);
        // Whoever has mistyped a key corrects it. Where the app asks in the browser, users are there.
        if (isConnected || !values.api_key || !isShown.current) return;
        setRefusedValues(values);
        setAsked((current) => current ?? connector);
      }}
      showCustomModal={promptedType}
      setShowCustomModal={setPromptedType}
      onConnect={connectAndTell}
    />
  );
  return { connect, prompts };
}
