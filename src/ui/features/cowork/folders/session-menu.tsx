/** What can be done with the open session, of which `useOpenSession` tells. */
export function SessionMenu() {
  return null;
}
