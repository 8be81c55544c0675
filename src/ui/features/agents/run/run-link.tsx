import type { ComponentProps } from 'react';
import { useHref, useNavigate } from 'react-router';
import { agentRunPath } from '../model/agent-runs.ts';

export interface RunLinkProps extends Omit<ComponentProps<'a'>, 'href' | 'onClick'> {
  appId: string;
  runId: string;
}

/** Opens a run. The router's own link would bring all that it has for servers into every window. */
export function RunLink({ appId, runId, ...rest }: RunLinkProps) {
  const path = agentRunPath(appId, runId);
  const navigate = useNavigate();
  return (
    <a
      {...rest}
      href={useHref(path)}
      onClick={(event) => {
        event.preventDefault();
        void navigate(path);
      }}
    />
  );
}
