/**
 * The id of a field in which something of a stack is written, for texts that aren't sent yet. Whoever loses the
 * stack finds them by the beginning, which is the id without a name.
 */
export function stackFieldId(shareId: string, name = ''): string {
  return `stack ${shareId} ${name}`;
}
