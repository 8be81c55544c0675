/*
 * Checks that a chosen template and voice end up in the payload of the next fitting request.
 * Choices are remembered between calls, so the order counts: the requests for another conversation
 * and without the write agent come first and must leave them unused.
 */
import { expect, test } from 'vitest';
import { addChoice, chooseTemplate, chooseVoice } from './library-choice.ts';

test('the next message that asks for a draft tells once what was chosen', () => {
  const voice = { id: 'salty', name: 'Salty', description: '', sources: [] };
  const redraftedSamples = [{ contentType: 'Sales Email', text: 'Ahoy' }];
  chooseTemplate('chat', { id: 'faq_document', name: 'FAQ' }, []);
  chooseVoice('chat', { id: 'salty', name: 'Salty' }, [{ ...voice, redraftedSamples }]);
  const request = {
    conversationId: 'chat',
    agentIds: ['write'],
    agentPayload: '{"templateId":""}',
  };
  expect(addChoice({ conversationId: 'other', agentIds: ['write'] })).not.toHaveProperty(
    'agentPayload',
  );
  expect(addChoice({ conversationId: 'chat' })).not.toHaveProperty('agentPayload');
  expect(JSON.parse(addChoice(request).agentPayload ?? '')).toEqual({
    templateId: 'faq_document',
    templateDisplayName: 'FAQ',
    customTemplateContent: '',
    voiceId: 'salty',
    voiceDisplayName: 'Salty',
    customVoiceSamples: ['Ahoy'],
  });
  // toBe asks for the very same object: the choices were used up by the call before.
  expect(addChoice(request)).toBe(request);
});
