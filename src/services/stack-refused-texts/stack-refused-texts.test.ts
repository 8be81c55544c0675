/*
 * Takes a stack away while a text in it is unsent, and follows that text through the rescue, a
 * forced sign-out and the next sign-ins. The real service for unsent texts and the real keeper of
 * left work run on one in-memory database; only the sign-out is played by a subject. The text has
 * to turn up exactly once, and only for the user who wrote it.
 */
import { firstValueFrom, Subject } from 'rxjs';
import { expect, test } from 'vitest';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { LogoutReason } from '#services/logout/contract.ts';
import { LeftWork } from '#services/logout/left-work.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import { startUnsentTextsService } from '../unsent-texts/start-unsent-texts-service.ts';
import { startStackRefusedTextsService } from './start-stack-refused-texts-service.ts';

test('what was begun in a stack that is taken away can be copied, once, and nothing of others', async () => {
  using window = startTestProcess();
  const signOuts = new Subject<LogoutReason>();
  const completed = new Set<string>();
  window.provide('logout', {
    registerService: () => signOuts,
    completeService: (name) => void completed.add(name),
  });
  const open = await openKvStorage(':memory:');
  const unsent = () => startUnsentTextsService(open('unsent-texts'));
  // Whatever is left at the sign-out is put down as belonging to maya.
  const leftWork = new LeftWork({ namespaceOf: open, getOwner: async () => 'maya' });
  const refused = () => startStackRefusedTextsService(open('stack-refused-texts'), leftWork);
  await startService('unsent-texts', unsent, 'nonFatal');
  await startService('stack-refused-texts', refused, 'nonFatal');

  const texts = window.getp('unsent-texts');
  await texts.keepText(stackFieldId('gone', 'comment 1'), { written: 'Who signs?', sent: '' });
  // This id begins with the other one, so a search by the bare beginning would take its text as
  // well.
  await texts.keepText(stackFieldId('gone-not', 'comment 1'), { written: 'Soon', sent: '' });
  const service = window.getp('stack-refused-texts');
  // The list of stacks and the page of the stack find it at the same time.
  await Promise.all([service.keepUnsentTexts('gone'), service.keepUnsentTexts('gone')]);
  // The field has sent it, too.
  await service.noteRefusedText('Who signs?');
  const readKept = async () => {
    const kept = await firstValueFrom(window.get('stack-refused-texts').observeRefusedTexts());
    return kept.map(({ text }) => text);
  };
  // Three calls brought the same text. The rescues run in turn and the first empties the field;
  // the later note finds the text known.
  expect(await readKept()).toEqual(['Who signs?']);
  expect(await texts.readText(stackFieldId('gone-not', 'comment 1'))).toMatchObject({
    written: 'Soon',
  });

  // Nobody was asked about it when the cloud ended the sign-in.
  signOuts.next('auto--invalid_grant');
  // The list is cleared only after the texts were left for their owner, so wait until the service
  // reports that it is done.
  await expect.poll(() => completed.has('stack-refused-texts')).toBe(true);
  // Another user signs in first and must see nothing, while the text stays there for maya.
  await leftWork.giveBack('oliver');
  expect(await readKept()).toEqual([]);
  await leftWork.giveBack('maya');
  expect(await readKept()).toEqual(['Who signs?']);
});
