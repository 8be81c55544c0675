import { type Connector, useConnectors } from '#ui/features/connectors/entry.ts';

/** From so many connected apps on nobody is encouraged to connect more. */
const enoughConnectors = 4;

export interface ConnectorsActivation {
  /** The connectors of the user's connections, expired ones included. */
  connectors: readonly Connector[];
  numConnectors: number;
  /** How far the user has got. Undefined once there are enough apps. */
  activationType: 'fetching' | 'no_connectors' | 'some_connectors' | undefined;
  noConnectors: boolean;
  someConnectors: boolean;
  hasFinishedInitialFetch: boolean;
  refreshConnectionsList: ReturnType<typeof useConnectors>['refreshConnectionsList'];
}

/** How far the user has got with connecting work apps. */
export function useConnectorsActivation(): ConnectorsActivation {
  const { connectors, hasFinishedInitialFetch, refreshConnectionsList } = useConnectors();
  const activationType = hasFinishedInitialFetch ? stageOf(connectors.length) : 'fetching';
  return {
    connectors,
    numConnectors: connectors.length,
    activationType,
    noConnectors: activationType === 'no_connectors',
    someConnectors: activationType === 'some_connectors',
    hasFinishedInitialFetch,
    refreshConnectionsList,
  };
}

function stageOf(count: number): 'no_connectors' | 'some_connectors' | undefined {
  if (count >= enoughConnectors) return undefined;
  return count === 0 ? 'no_connectors' : 'some_connectors';
}
