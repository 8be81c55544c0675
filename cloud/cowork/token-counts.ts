/*
 * Estimates token counts from the length of the steps' JSON and adds up such counts field by
 * field, with noTokens as the zero to start from.
 */
import type { TokenCounts } from '#api/cowork-protocol/notifications.ts';
import type { Step } from './steps.ts';

export const noTokens: TokenCounts = {
  totalTokens: 0,
  inputTokens: 0,
  cachedInputTokens: 0,
  outputTokens: 0,
  reasoningOutputTokens: 0,
};

/** What a turn would have cost with a real model, whose tokens have about four letters. */
export function countTokens(steps: readonly Step[]): TokenCounts {
  // 401 characters give 101 output tokens, so 1203 of input, 20 of reasoning and 1304 in total.
  const outputTokens = Math.ceil(JSON.stringify(steps).length / 4);
  const [inputTokens, cachedInputTokens] = [outputTokens * 3 + 900, 900];
  const reasoningOutputTokens = Math.floor(outputTokens / 5);
  // Cached and reasoning tokens are already part of input and output, so adding them would count
  // them twice.
  const totalTokens = inputTokens + outputTokens;
  return { totalTokens, inputTokens, cachedInputTokens, outputTokens, reasoningOutputTokens };
}

export function addTokens(one: TokenCounts, other: TokenCounts): TokenCounts {
  return {
    totalTokens: one.totalTokens + other.totalTokens,
    inputTokens: one.inputTokens + other.inputTokens,
    cachedInputTokens: one.cachedInputTokens + other.cachedInputTokens,
    outputTokens: one.outputTokens + other.outputTokens,
    reasoningOutputTokens: one.reasoningOutputTokens + other.reasoningOutputTokens,
  };
}
