import { firstValueFrom, NEVER } from 'rxjs';
import { expect, test } from 'vitest';
import { startService } from '#runtime/service-starter.ts';
import { openKvStorage } from '#runtime/storage/node/kv-database.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import { startUnsentTextsService } from '../unsent-texts/start-unsent-texts-service.ts';
import { startStackRefusedTextsService } from './start-stack-refused-texts-service.ts';

test('what was begun in a stack that is taken away can be copied, once, and nothing of others', async () => {
  using window = startTestProcess();
  window.provide('logout', { registerService: () => NEVER });
  const open = await openKvStorage(':memory:');
  const unsent = () => startUnsentTextsService(open('unsent-texts'));
  const refused = () => startStackRefusedTextsService(open('stack-refused-texts'));
  await startService('unsent-texts', unsent, 'nonFatal');
  await startService('stack-refused-texts', refused, 'nonFatal');

  const texts = window.getp('unsent-texts');
  await texts.keepText(stackFieldId('gone', 'comment 1'), { written: 'Who signs?', sent: '' });
  await texts.keepText(stackFieldId('gone-not', 'comment 1'), { written: 'Soon', sent: '' });
  const service = window.getp('stack-refused-texts');
  // The list of stacks and the page of the stack find it at the same time.
  await Promise.all([service.keepUnsentTexts('gone'), service.keepUnsentTexts('gone')]);
  const kept = await firstValueFrom(window.get('stack-refused-texts').observeRefusedTexts());
  expect(kept.map(({ text }) => text)).toEqual(['Who signs?']);
  expect(await texts.readText(stackFieldId('gone-not', 'comment 1'))).toMatchObject({
    written: 'Soon',
  });
});
