import { useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';
import { connectionsByTypeAtom, connectorsByTypeAtom } from '#ui/features/connectors/entry.ts';
import { findNamedConnectors } from './connector-keywords.ts';

export interface ConnectorSuggestion {
  connectorType: string;
}

const mostSuggestions = 2;
/** Milliseconds without a key: whoever types on doesn't look up. */
const quietTimeMs = 300;

/** Apps that the text names and that the user could connect. */
export function useConnectorSuggestions(
  promptText: string,
  dismissed: ReadonlySet<string>,
): ConnectorSuggestion[] {
  const connections = useAtomValue(connectionsByTypeAtom);
  const available = useAtomValue(connectorsByTypeAtom);
  const text = useSettledText(promptText, connections);
  return findNamedConnectors(text)
    .filter((type) => !connections.has(type) && available.has(type) && !dismissed.has(type))
    .slice(0, mostSuggestions)
    .map((connectorType) => ({ connectorType }));
}

/** Follows the text when nobody types, and at once when it is emptied or the context changes. */
function useSettledText(text: string, context: unknown): string {
  const [settled, setSettled] = useState({ text, context });
  const isBlank = text.trim() === '';
  if (settled.context !== context || (isBlank && settled.text !== '')) {
    setSettled({ text: isBlank ? '' : text, context });
  }
  useEffect(() => {
    if (isBlank) return;
    const timer = window.setTimeout(
      () => setSettled((last) => (last.text === text ? last : { ...last, text })),
      quietTimeMs,
    );
    return () => window.clearTimeout(timer);
  }, [text, isBlank]);
  return settled.text;
}
