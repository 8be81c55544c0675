/*
 * Turns the compare mode and the pickers' choice into two answerers, left then right.
 */
import type { Answerer } from '#chat-model/compare-pane.ts';
import { agentIgnoresModel } from '#ui/features/pickers/entry.ts';
import type { CompareMode } from './compare-mode.ts';

/**
 * Who answers a question on either side.
 *
 * @param picked whom the pickers have chosen.
 */
export function chooseAnswerers(
  { by, model = [], agent = [] }: CompareMode,
  picked: Answerer,
): [Answerer, Answerer] {
  const choose = (side: 0 | 1): Answerer => {
    const chosen = by === 'agent' ? agent[side] : model[side];
    // Undefined takes the pickers' answerer as it is. An empty id goes on and yields an answerer
    // without a model, or without agents.
    if (chosen === undefined) return picked;
    const { model: pickedModel, agentIds: pickedAgents } = picked;
    if (by === 'model') return toAnswerer(chosen, pickedAgents);
    return toAnswerer(pickedModel, chosen ? [chosen] : undefined);
  };
  return [choose(0), choose(1)];
}

/**
 * Leaves keys out instead of setting them to undefined. One agent that ignores models is enough to
 * drop the model.
 */
function toAnswerer(model: string | undefined, agentIds: string[] | undefined): Answerer {
  return {
    ...(agentIds && { agentIds }),
    ...(model && !agentIds?.some(agentIgnoresModel) && { model }),
  };
}
