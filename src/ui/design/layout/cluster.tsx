import { Split, type SplitProps } from './split.tsx';

export interface ClusterProps extends Omit<SplitProps, 'wrap' | 'alignX' | 'alignY'> {
  alignX?: SplitProps['alignX'] | null;
  alignY?: SplitProps['alignY'] | null;
}

/** A row that wraps, such as one of chips or buttons. */
export function Cluster({ alignX, alignY, ...others }: ClusterProps) {
  return <Split {...others} wrap="wrap" alignX={alignX ?? 'left'} alignY={alignY ?? 'center'} />;
}
Cluster.displayName = 'Cluster';
Cluster.Item = Split.Item;
