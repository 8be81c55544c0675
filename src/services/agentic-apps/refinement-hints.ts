/*
 * Turns refinement questions into the envelope that chats draw as cards, and finds such questions
 * in a reply that is one JSON object. Reading is lenient: absent fields turn into empty text,
 * zero, false or an empty list, so the rest of a hint survives.
 */
import type { FlairEnvelope } from '#chat-model/flair.ts';
import { isRecord } from '#mesh/is-record.ts';
import type { RefinementHint } from './contract.ts';

/** The questions as the cards that chats draw. */
export function buildRefinementCardsFlair(hints: readonly RefinementHint[]): FlairEnvelope {
  return {
    envelope_id: `builder-refinement-${Date.now()}`,
    type_uri: 'flair.component.refinement_cards.v1',
    payload_or_empty: {
      '.tag': 'payload',
      component: {
        '.tag': 'refinement_cards',
        cards: hints.map((hint) => ({
          dimension: hint.dimension,
          display_type: hint.displayType,
          priority: hint.priority,
          action_type: 'submit_refinement',
          message: hint.message,
          options_type: hint.optionsType,
          options: hint.options.map(({ label, value, selected }) => ({ label, value, selected })),
        })),
      },
    },
  };
}

/**
 * Looks only at the first character that isn't blank, so it answers before the JSON is complete.
 * An opening "[" counts here, though readHintsInText takes objects alone.
 */
export function looksLikeJson(text: string): boolean {
  return /^\s*[{[]/.test(text);
}

/** Questions that stand in a reply as JSON, and what else it says. Undefined for a plain reply. */
export function readHintsInText(
  text: string,
): { hints: RefinementHint[]; text: string } | undefined {
  // Spares plain prose the attempt to parse it.
  if (!text.trim().startsWith('{')) return undefined;
  const json = parse(text);
  // Broken JSON arrives here as undefined and ends like a plain reply.
  if (!isRecord(json) || !Array.isArray(json.refinement_hints)) return undefined;
  return {
    hints: json.refinement_hints.filter(isRecord).map(toHint),
    text: toText(json.response_text),
  };
}

function toHint(json: Record<string, unknown>): RefinementHint {
  const options = Array.isArray(json.options) ? json.options.filter(isRecord) : [];
  // A priority of "2" becomes 2; "high" gives NaN and so 0.
  return {
    dimension: toText(json.dimension),
    displayType: toText(json.display_type ?? json.type),
    optionsType: toText(json.options_type ?? json.optionsType),
    priority: Number(json.priority) || 0,
    rerunType: toText(json.rerun_type),
    message: toText(json.message),
    options: options.map(({ label, value, selected }) => ({
      label: toText(label),
      value: toText(value),
      selected: Boolean(selected),
    })),
  };
}

/**
 * Only null and undefined become empty; 0 stays "0" and false stays "false".
 */
function toText(value: unknown): string {
  return value == null ? '' : String(value);
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
