import { getp } from '#mesh/services.ts';

/**
 * Notes for the next run of the application which stack was made of something. The stack's ids stand in the name
 * of the record: there they become those that the cloud gives a new stack, also while no window is open.
 *
 * @param source names what the stack was made of, and ends with a blank.
 * @param note mustn't be empty.
 */
export async function rememberStackOfSource(
  source: string,
  ids: readonly string[],
  note: string,
): Promise<void> {
  const record = { written: note, sent: '' };
  await getp('unsent-texts').keepText(`${source}${ids.join(' ')}`, record);
}

export async function recallStackOfSource(
  source: string,
): Promise<{ ids: string[]; note: string } | undefined> {
  const [record] = await getp('unsent-texts').findTexts(source);
  return record && { ids: record.fieldId.slice(source.length).split(' '), note: record.written };
}

export async function forgetStackOfSource(source: string): Promise<void> {
  const texts = getp('unsent-texts');
  for (const { fieldId } of await texts.findTexts(source)) {
    await texts.keepText(fieldId, { written: '', sent: '' });
  }
}
