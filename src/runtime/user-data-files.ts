/** What the main process and the workers keep in the user-data folder, by its name there. */
export const userDataFiles = {
  /** Small records of the main process: settings, sessions, onboarding. */
  records: 'records.json',
  /** Where the windows stood last. */
  windows: 'windows.json',
  /** Database that all processes keep their records in. */
  database: 'pelloc.db',
  localIndex: 'wharl.db',
  /** Names and contents of the user's files, where the system has no index of them. */
  fileIndex: 'file-index.db',
  /** Encrypted key of the tokens in the database. */
  tokenKey: 'token.key',
  /** What the cloud hadn't taken when it ended somebody's sign-in, by account. */
  leftWork: 'left-work.json',
  logs: 'logs',
  /** Profile of the browser that draws the windows. */
  browser: 'browser',
  /** Copies of what other applications have stored, while they are read. */
  partitions: 'Partitions',
  /** Data of the small cloud that runs where no other is configured. */
  cloud: 'cloud.sqlite',
  /** What concerns the installation, whoever is signed in. */
  installation: 'installation.json',
  lastRun: 'last-run.json',
  gpuCrashes: 'gpu-crashes.json',
} as const;

/** A database has two more files beside it, without which the next one would be damaged. */
export function databaseFiles(name: string): string[] {
  return [name, `${name}-wal`, `${name}-shm`];
}
