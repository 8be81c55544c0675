import type { FeatureName } from '#runtime/flags/registry.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';

interface BuiltInAgent {
  flag: FeatureName;
  /** Whether that value of the flag offers the agent. */
  isOffered: (value: unknown) => boolean;
  agent: WorkflowAgent;
}

/** Agents of the assistant itself, in the order in which they are shown. */
export const builtInAgents: readonly BuiltInAgent[] = [
  {
    flag: 'vesk_chat_2025_12_03_sales_agent',
    isOffered: (value) => value === 'ON',
    agent: describe(
      'sales',
      'Sales agent',
      '📈',
      'Access customer data and insights across Cindral and Salesforce',
    ),
  },
  {
    flag: 'context_engine_2026_01_30_patent_discovery_agent',
    // Each variant has the agent. Only off has none.
    isOffered: (value) => value != null && value !== false && value !== 'OFF',
    agent: describe(
      'patent_discovery',
      'Patent discovery agent',
      '💡',
      'Find patentable innovations in your documents and messages',
    ),
  },
  {
    flag: 'context_engine_2026_02_11_tobrin_hr_agent',
    isOffered: (value) => value === 'ON',
    agent: describe('tobrin', 'HR agent', '🧑‍💼', 'Get answers about benefits, leave and policies'),
  },
];

/** Names of built-in agents are product names, the same in all languages. */
function describe(id: string, name: string, icon: string, description: string): WorkflowAgent {
  return {
    id,
    name,
    icon,
    description,
    theme: '0',
    model: '',
    type: 'auto',
    sources: [],
    sourceContents: [],
    allowCustomSources: false,
    workflow: [],
    createdBy: { display_name: 'Vesk', email: '' },
    createdAtMs: 0,
    updatedAtMs: 0,
    accessType: 'team',
  };
}
