import { isRecord } from '#mesh/is-record.ts';
import type { WorkflowValues } from '#services/conversation/contract.ts';
import { defaultAgentIcon } from '../looks/default-agent-icon.ts';

/** An agent as its form shows it. */
export interface WorkflowAgentFormValues {
  /** "auto" talks, "write" writes documents. Others are agents of the assistant. */
  type: string;
  /** Empty for the best model. */
  model: string;
  prompt: string;
  /** Whether the agent may search all that its user can open. */
  canSearch: boolean;
  hasSuggestions: boolean;
  /** What the agent says first. */
  greeting: string;
  /** Ids of the documents that the agent always reads. */
  sources: string[];
  hasCustomSources: boolean;
  icon: string;
  /** The place of the agent's colour in the palette. */
  theme: number;
  name: string;
  description: string;
  /** Who has the agent: "private", or anything else for the whole company. */
  publish: string;
}

export const emptyForm: WorkflowAgentFormValues = {
  type: 'auto',
  model: '',
  prompt: '',
  canSearch: true,
  hasSuggestions: true,
  greeting: '',
  sources: [],
  hasCustomSources: true,
  icon: defaultAgentIcon,
  theme: 0,
  name: '',
  description: '',
  publish: 'private',
};

/** The steps of a workflow, which begin with 0. What the form doesn't show stays as it was loaded. */
export function toWorkflow(
  values: WorkflowAgentFormValues,
  loaded: WorkflowValues = [],
): WorkflowValues {
  const talk = loaded[3] ?? {};
  const firstStep = findFirstStep(talk);
  const settings = {
    'base-model': values.model,
    prompt: values.prompt,
    'web-search': values.canSearch,
    suggestions: values.hasSuggestions,
  };
  const looks = {
    icon: values.icon,
    theme: String(values.theme),
    name: values.name.trim(),
    description: values.description.trim(),
    publish: values.publish,
  };
  const knowledge = {
    sources: values.hasCustomSources ? values.sources : [],
    'custom-sources': values.hasCustomSources,
  };
  return [
    loaded[0] ?? {},
    { ...loaded[1], type: values.type },
    { ...loaded[2], ...settings },
    { ...talk, [firstStep.key]: { ...firstStep.step, prompt: values.greeting } },
    { ...loaded[4], ...knowledge },
    { ...loaded[5], ...looks },
  ];
}

export function toFormValues(workflow: WorkflowValues): WorkflowAgentFormValues {
  const [, kind = {}, settings = {}, talk = {}, knowledge = {}, looks = {}] = workflow.map(
    (step) => step ?? {},
  );
  const sources = Array.isArray(knowledge.sources) ? knowledge.sources : [];
  return {
    type: textOf(kind.type) || emptyForm.type,
    model: textOf(settings['base-model']),
    prompt: textOf(settings.prompt),
    canSearch: settings['web-search'] === true,
    hasSuggestions: settings.suggestions === true,
    greeting: textOf(findFirstStep(talk).step.prompt),
    sources: sources.filter((id) => typeof id === 'string'),
    hasCustomSources: knowledge['custom-sources'] === true || sources.length > 0,
    icon: textOf(looks.icon),
    theme: Number.parseInt(textOf(looks.theme), 10) || 0,
    name: textOf(looks.name),
    description: textOf(looks.description),
    publish: textOf(looks.publish) || emptyForm.publish,
  };
}

/** The prompt of the first step is what the agent says first. */
function findFirstStep(talk: Record<string, unknown>) {
  const key = ['step-1', 'step1'].find((name) => name in talk) ?? Object.keys(talk)[0] ?? 'step-1';
  const step = talk[key];
  return { key, step: isRecord(step) ? step : {} };
}

function textOf(value: unknown): string {
  return typeof value === 'string' ? value : '';
}
