/** Small texts that the cloud keeps for the user, by upper-case keys. */
export interface UserMetadataService {
  getUserMetadata(keys: string[]): Promise<Record<string, string | undefined>>;
  setUserMetadata(metadata: Record<string, string>): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'user-metadata': UserMetadataService;
  }
}
