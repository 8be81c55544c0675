export function WorkflowAgentPage({ agentId }: { agentId?: string }) {
  return agentId;
}
