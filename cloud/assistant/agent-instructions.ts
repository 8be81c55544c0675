/**
 * Chats with an agent begin with a message that nobody has written: what the agent was told to do, for the
 * assistant alone.
 */
export function isInstruction(text: string): boolean {
  return text.startsWith('SYSTEM_PROMPT:');
}
