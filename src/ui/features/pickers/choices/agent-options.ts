import { builtInAgents } from '#chat-model/built-in-agents.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import type { FeatureName } from '#runtime/flags/registry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

export interface AgentOption {
  /** Absent for the choice that lets the assistant find the best agent for each question. */
  id?: string;
  displayName: string;
  description: string;
  icon?: string;
  /** The flag that offers the agent. With one it counts as an experiment. */
  condition?: FeatureName;
  /** The agent chooses its own model: none is sent with what it is to answer. */
  ignoresModel?: boolean;
}

/** Who can be asked, in the order of the menu. */
export function useAgentOptions(): {
  agents: readonly AgentOption[];
  agentIgnoresModel: (id: string | undefined) => boolean;
} {
  const { t } = useTranslation();
  const isOn = useAgentFlags();
  const translated = (
    id: string | undefined,
    nameKey: PlainMessageKey,
    aboutKey: PlainMessageKey,
  ) => ({
    ...(id !== undefined && { id }),
    displayName: t(nameKey),
    description: t(aboutKey),
  });
  const agents: AgentOption[] = [
    translated(undefined, 'agent_picker_auto_label', 'agent_picker_auto_description'),
    translated('write', 'agent_write_name', 'agent_write_description'),
    ...experiments.filter(
      ({ condition, isOfferedHere = always }) => isOn[condition] && isOfferedHere(),
    ),
  ];
  return { agents, agentIgnoresModel };
}

/** Also for agents that aren't offered any more: a chat may still be theirs. */
export function agentIgnoresModel(id: string | undefined): boolean {
  return experiments.some((agent) => agent.id === id && agent.ignoresModel);
}

interface Experiment extends AgentOption {
  id: string;
  condition: AgentFlag;
  isOfferedHere?: () => boolean;
}

const agentFlags = [
  'vesk_chat_2025_12_03_sales_agent',
  'context_engine_2026_01_30_patent_discovery_agent',
  'context_engine_2026_02_11_tobrin_hr_agent',
  'vesk_assist_2026_02_06_default_agent_chat_v3',
  'vesk_chat_2026_02_09_local_claude_option',
  'vesk_2026_04_08_cowork_compare_mode',
] as const satisfies readonly FeatureName[];

type AgentFlag = (typeof agentFlags)[number];

/** Names of these agents are product names, the same in all languages. */
const experiments: readonly Experiment[] = [
  ...builtInAgents.flatMap(({ flag, agent }): Experiment[] => {
    const condition = agentFlags.find((name) => name === flag);
    if (!condition) return [];
    const { id, name: displayName, description, icon } = agent;
    return [{ id, displayName, description, icon, condition }];
  }),
  {
    id: 'vesk_chat_react',
    displayName: 'Chat v3',
    description: 'Experimental chat v3 engine',
    icon: '\u{1F195}',
    condition: 'vesk_assist_2026_02_06_default_agent_chat_v3',
  },
  {
    id: 'claude_code_vesk_mcp',
    displayName: 'Claude Code',
    description: 'Claude Code with Vesk search tools (local)',
    condition: 'vesk_chat_2026_02_09_local_claude_option',
    ignoresModel: true,
    isOfferedHere: isDesktopBeforeRelease,
  },
  {
    id: 'cowork',
    displayName: 'Cowork Agent',
    description: 'Cowork agent via Havlund API (remote)',
    condition: 'vesk_2026_04_08_cowork_compare_mode',
    ignoresModel: true,
    isOfferedHere: () => getEnvironmentContext()?.surface === 'web' || isDesktopBeforeRelease(),
  },
];

function useAgentFlags(): Record<AgentFlag, boolean> {
  const [sales, patents, people, engine, local, cowork] = agentFlags;
  return {
    [sales]: useFeatureEnabled(sales),
    [patents]: useFeatureEnabled(patents),
    [people]: useFeatureEnabled(people),
    [engine]: useFeatureEnabled(engine),
    [local]: useFeatureEnabled(local),
    [cowork]: useFeatureEnabled(cowork),
  };
}

function isDesktopBeforeRelease(): boolean {
  const { surface, buildChannel } = getEnvironmentContext() ?? {};
  return surface === 'desktop' && buildChannel !== 'production';
}

function always(): boolean {
  return true;
}
