/** How an attempt to connect an app has ended. */
export interface ConnectResult {
  /** The new connection. Null also where only the lists tell that there is one. */
  connectionId: string | null;
  success: boolean;
  /** For a snackbar. Empty while the attempt goes on in the background, which then tells by itself. */
  message: string;
  /** Of an attempt that goes on in the background: whether something was connected in the end. */
  inBackground?: Promise<boolean>;
}
