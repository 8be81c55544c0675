import { loggable } from '#runtime/logging/loggable.ts';

/** JSON text of anything that was logged. One odd value may not cost the lines around it. */
export function toLogJson(value: unknown): string {
  try {
    const text: string | undefined = JSON.stringify(loggable(value), (_name, part: unknown) =>
      typeof part === 'bigint' ? String(part) : part,
    );
    return text ?? String(value);
  } catch {
    return '"[Unreadable]"';
  }
}
