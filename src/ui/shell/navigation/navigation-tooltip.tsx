import { Tooltip, type TooltipProps } from '#ui/design/tooltip/tooltip.tsx';

/** Names what stands in the navigation, to its right. */
export function NavigationTooltip(props: TooltipProps) {
  return <Tooltip isPortaled openDelay={500} placement="right" {...props} />;
}
