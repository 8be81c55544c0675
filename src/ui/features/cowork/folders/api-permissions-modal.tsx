export interface ApiPermissionsModalProps {
  open: boolean;
  onRequestClose: () => void;
  sessionId: string;
}

/** What the agent of a session may ask of the cloud. */
export function ApiPermissionsModal(_: ApiPermissionsModalProps) {
  return null;
}
