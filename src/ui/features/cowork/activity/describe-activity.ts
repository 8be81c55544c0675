/*
 * Turns an activity into a sentence of who did what to which file. A rename that brings both names
 * gets a sentence with the old and the new one. Everything else takes its verb from a table, where
 * an operation that isn't listed reads as modified.
 */
import { text } from '#api/readers/fields.ts';
import type { PlainMessageKey, Translate } from '#i18n/i18n.ts';
import { shownFileName } from '#runtime/text/file-name.ts';
import type { CoworkActivity } from '#services/cowork-agent/contract.ts';

const verbs: Readonly<Record<string, PlainMessageKey>> = {
  add: 'cowork_activity_verb_added',
  edit: 'cowork_activity_verb_edited',
  delete: 'cowork_activity_verb_deleted',
  move: 'cowork_activity_verb_moved',
  rename: 'cowork_activity_verb_renamed',
  move_in: 'cowork_activity_verb_moved_in',
  move_out: 'cowork_activity_verb_moved_out',
  restore: 'cowork_activity_verb_restored',
  restore_version: 'cowork_activity_verb_restored',
  share: 'cowork_activity_verb_shared',
  unshare: 'cowork_activity_verb_unshared',
  rollback: 'cowork_activity_verb_rolled_back',
  mount: 'cowork_activity_verb_mounted',
  unmount: 'cowork_activity_verb_unmounted',
  lost_access: 'cowork_activity_verb_removed_access',
};

/** "Maya Lindqvist edited Prices.csv" */
export function describeActivity(activity: CoworkActivity, t: Translate): string {
  const { isCurrentUser, actorDisplayName, opType, metadata, name } = activity;
  const actor = isCurrentUser
    ? t('cowork_activity_actor_you')
    : actorDisplayName || t('cowork_activity_actor_someone');
  // Both names are needed here. If either is missing, control falls through to the general
  // sentence, which still says "renamed" but with the activity's own name.
  if (opType === 'rename' && metadata['.tag'] === 'rename_metadata') {
    const [fromName, toName] = [text(metadata.from_name), text(metadata.to_name)];
    if (fromName && toName) {
      return t('cowork_activity_renamed_description', {
        actor,
        fromName: shownFileName(fromName),
        toName: shownFileName(toName),
      });
    }
  }
  // A bare lookup of "constructor" would find the function inherited from Object and pass it on as
  // a message key.
  const verb = Object.hasOwn(verbs, opType) ? verbs[opType] : undefined;
  return t('cowork_activity_description', {
    actor,
    verb: t(verb ?? 'cowork_activity_verb_modified'),
    name: shownFileName(name),
  });
}
