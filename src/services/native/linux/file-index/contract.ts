/**
 * Index of the files in the folders that the user has allowed, for systems that have none. Runs in a
 * worker of its own, so that searches go on while files are read. They read its database themselves.
 */
export interface FileIndexService {
  /** Resolves when the names of all files are in the index. */
  whenComplete(): Promise<void>;
}

declare module '#mesh/services.ts' {
  interface Services {
    'pelloc-file-index': FileIndexService;
  }
}
