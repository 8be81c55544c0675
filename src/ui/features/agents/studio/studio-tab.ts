export type AgentStudioTab = 'agents' | 'past-runs';

export function agentStudioTab(parameters: URLSearchParams): AgentStudioTab {
  return parameters.get('tab') === 'past-runs' ? 'past-runs' : 'agents';
}

/** Where the studio opens with this tab: a past run leads back to the others. */
export function studioTabPath(tab: string): string {
  return tab === 'past-runs' ? '/agents?tab=past-runs' : '/agents';
}
