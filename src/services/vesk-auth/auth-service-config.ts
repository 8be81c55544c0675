import type { logout, registerLogoutCallback } from '#services/logout/client.ts';
import type { LoginRedirectConfig } from './login-path.ts';
import type { TimingSignature } from './timing-signature.ts';
import type { TokenCipher } from './token-cipher.ts';

export interface AuthServiceConfig {
  clientId: string;
  /** Empty where the application is known by its id alone. */
  clientSecret: string;
  /** Link to this application, with which the browser comes back from the sign-in. */
  oauthRedirectURL: string;
  cipher: TokenCipher;
  /** Opens the user's browser. */
  openURL(url: string): Promise<void>;
  /** Frees a little of the disk, which may be too full to delete what is stored. */
  makeRoom?(): Promise<void>;
  /** The timing signature of this machine. Without it, the cloud can't bind sessions to it. */
  getRttSignature?(): Promise<TimingSignature>;
  /** Where the cloud is, if not where the build says. */
  domain?: string;
  loginRedirectConfig?: LoginRedirectConfig;
}

export interface LogoutClient {
  logout: typeof logout;
  registerLogoutCallback: typeof registerLogoutCallback;
}
