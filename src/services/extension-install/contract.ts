/** Brings our extension into the user's browser where the system lets programs do that. */
export interface ExtensionInstallService {
  /** Fails where only users can install extensions. `isForced` does it again after it was removed. */
  triggerExtensionInstall(isForced: boolean): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'extension-install': ExtensionInstallService;
  }
}
