/*
 * Lists the models that a new session can be given, and translates between an entry of that list
 * and the fields of a session. On the way out, sessionFieldsOf turns an entry into agentModel and
 * a tagged agentRuntime. On the way back, modelOfSession searches the list for that same pair, so
 * an entry that was used once is found again as long as it stays in the list.
 */
import type { Tagged } from '#api/records/tagged.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';

/** A model that agents can think with. */
export interface CoworkModel {
  /**
   * Has to be unique in the list, which agentModel is not: 'gpt-5.4' and 'pi-gpt-5.4' both have
   * the agentModel 'gpt-5.4'.
   */
  id: string;
  agentModel: string;
  /** The program that runs the agent. The same model may be offered in both. */
  runtime: 'codex' | 'pi';
  labelKey: PlainMessageKey;
  descriptionKey: PlainMessageKey;
}

/**
 * The order counts, as both searches below take the first entry that fits.
 */
export const coworkModels: readonly CoworkModel[] = [
  {
    id: 'gpt-5.4',
    agentModel: 'gpt-5.4',
    runtime: 'codex',
    labelKey: 'cowork_model_gpt_5_4',
    descriptionKey: 'cowork_model_gpt_5_4_description',
  },
  {
    id: 'gpt-5.5',
    agentModel: 'gpt-5.5',
    runtime: 'codex',
    labelKey: 'cowork_model_gpt_5_5',
    descriptionKey: 'cowork_model_gpt_5_5_description',
  },
  {
    id: 'qwen-3.6-27b',
    agentModel: 'qwen-3.6-27b',
    runtime: 'pi',
    labelKey: 'cowork_model_qwen_pidev_3_6',
    descriptionKey: 'cowork_model_qwen_pidev_3_6_description',
  },
  {
    id: 'codex-qwen-3.6',
    agentModel: 'qwen-3.6',
    runtime: 'codex',
    labelKey: 'cowork_model_codex_harness_qwen_3_6',
    descriptionKey: 'cowork_model_codex_harness_qwen_3_6_description',
  },
  {
    id: 'pi-gpt-5.2',
    agentModel: 'gpt-5.2',
    runtime: 'pi',
    labelKey: 'cowork_model_pi_harness_gpt_5_2',
    descriptionKey: 'cowork_model_pi_harness_gpt_5_2_description',
  },
  {
    id: 'pi-gpt-5.4',
    agentModel: 'gpt-5.4',
    runtime: 'pi',
    labelKey: 'cowork_model_pi_harness_gpt_5_4',
    descriptionKey: 'cowork_model_pi_harness_gpt_5_4_description',
  },
  {
    id: 'pi-gpt-5.5',
    agentModel: 'gpt-5.5',
    runtime: 'pi',
    labelKey: 'cowork_model_pi_harness_gpt_5_5',
    descriptionKey: 'cowork_model_pi_harness_gpt_5_5_description',
  },
  {
    id: 'pi-claude-haiku-4.6',
    agentModel: 'claude-haiku-4.6',
    runtime: 'pi',
    labelKey: 'cowork_model_pi_harness_claude_haiku_4_6',
    descriptionKey: 'cowork_model_pi_harness_claude_haiku_4_6_description',
  },
  {
    id: 'pi-claude-sonnet-4.6',
    agentModel: 'claude-sonnet-4.6',
    runtime: 'pi',
    labelKey: 'cowork_model_pi_harness_claude_sonnet_4_6',
    descriptionKey: 'cowork_model_pi_harness_claude_sonnet_4_6_description',
  },
];

export function findModel(id: string | undefined): CoworkModel | undefined {
  // No entry has an undefined id, so undefined finds nothing.
  return coworkModels.find((model) => model.id === id);
}

/** The model that a session was made with; undefined for those that we don't know. */
export function modelOfSession({
  agentModel,
  agentRuntime,
}: Pick<CoworkSession, 'agentModel' | 'agentRuntime'>): CoworkModel | undefined {
  const runtime = agentRuntime?.['.tag'];
  // A session without a runtime is matched by its agentModel alone: 'gpt-5.5' then gives the codex
  // entry, which stands before the one for pi. With the tag 'pi' it gives 'pi-gpt-5.5'.
  return coworkModels.find(
    (model) => model.agentModel === agentModel && (!runtime || model.runtime === runtime),
  );
}

/** What a new session has to be told so that it thinks with the model. */
export function sessionFieldsOf(model: CoworkModel | undefined): {
  agentModel?: string;
  agentRuntime?: Tagged;
} {
  // Without a model both keys are absent, which leaves the choice to the cloud.
  if (!model) return {};
  return { agentModel: model.agentModel, agentRuntime: { '.tag': model.runtime } };
}
