import { registerErrorClass } from '#mesh/errors.ts';

export const persistentStoreErrorKinds = [
  'revisionConflict',
  'objectTooLarge',
  'tooManyValues',
  'keyTooLong',
  'notAuthorized',
  'featureDisabled',
  'objectLimitExceeded',
  'valueTooLarge',
  'notFound',
  'tooManyKeys',
] as const;

/** What the cloud refused a call for. */
export type PersistentStoreErrorKind = (typeof persistentStoreErrorKinds)[number];

/** The kinds as the cloud writes them, in the same order: "revision_conflict". */
export const persistentStoreErrorNames: readonly string[] = persistentStoreErrorKinds.map((kind) =>
  kind.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`),
);

export class PersistentStoreError extends Error {
  static readonly id = 'PersistentStoreError';
  override readonly name = PersistentStoreError.id;
  /** Undefined when the call failed for another reason, such as the network. */
  readonly kind: PersistentStoreErrorKind | undefined;

  constructor(message: string, kind?: PersistentStoreErrorKind, options?: ErrorOptions) {
    super(message, options);
    this.kind = kind;
  }
}

registerErrorClass(PersistentStoreError);
