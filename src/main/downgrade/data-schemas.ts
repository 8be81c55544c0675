import { databaseFiles, userDataFiles } from '#runtime/user-data-files.ts';
import { signInNamespace, signInSchemaVersion } from '#services/vesk-auth/stored-sign-in.ts';

/** Versions of what this build stores, as a newer or older build finds them. */
export interface SchemaVersions {
  /** Versions by the names of groups of files. */
  files: Readonly<Record<string, number>>;
  /** Versions by the names of the database's namespaces. */
  dbNamespaces: Readonly<Record<string, number>>;
}

/**
 * Files that an older version keeps as long as their schema is the same. Raise the version when older
 * builds couldn't read the new form.
 */
export const fileGroups: Readonly<Record<string, { version: number; files: readonly string[] }>> = {
  records: { version: 1, files: [userDataFiles.records] },
  windows: { version: 1, files: [userDataFiles.windows] },
};

export const currentSchemaVersions: SchemaVersions = {
  files: Object.fromEntries(
    Object.entries(fileGroups).map(([name, { version }]) => [name, version]),
  ),
  dbNamespaces: { [signInNamespace]: signInSchemaVersion },
};

/** The browser makes its profile anew: nothing is lost if some of it can't be removed. */
export const ephemeralArtifacts: readonly string[] = [userDataFiles.browser];

/** What no older version should find, because all of it comes back from the cloud. */
export const downgradeArtifacts: readonly string[] = [
  ...databaseFiles(userDataFiles.database),
  ...databaseFiles(userDataFiles.localIndex),
  ...ephemeralArtifacts,
];
