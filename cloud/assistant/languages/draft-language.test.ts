/*
 * Checks that the fixed phrases of drafts survive the way into another language and back, and that
 * a French draft can be changed by the English rules without touching sentences of its users.
 */
import { expect, it } from 'vitest';
import { changeDraft } from '../drafts/change-draft.ts';
import { readDraft } from './draft-language.ts';
import { draftPhrases } from './draft-phrases.ts';

it.each(['fr', 'ja'] as const)(
  'what drafts say in %s is understood when they are changed',
  (language) => {
    // Collects each phrase that fails, so that one run shows them all. A phrase left in English
    // fails too, even if it reads back the same.
    const wrong = draftPhrases.flatMap(([phrase]) => {
      const english = phrase.replace(/\{\w+\}/g, 'Atlas');
      const draft = readDraft('', language).restore(english);
      return draft !== english && readDraft(draft, undefined).english === english
        ? []
        : { english, draft };
    });
    expect(wrong).toEqual([]);
  },
);

it('a draft is changed in its own language, and what others have written stays as it is', () => {
  const draft = [
    'Bonjour Oliver,',
    'Voici où nous en sommes\u00a0:',
    'The budget is €6.4 million.',
    'La prochaine étape\u00a0: «\u00a0ask Maya\u00a0». Dites-moi si vous voyez les choses autrement.',
    'Cordialement,\nÉlise',
  ].join('\n\n');
  const { english, restore } = readDraft(draft, undefined);
  const changed = changeDraft(english, { text: 'Make it more informal' })?.draft ?? '';
  expect(restore(changed)).toBe(
    draft.replace('Bonjour Oliver,', 'Salut Oliver!').replace('Cordialement', 'À bientôt'),
  );
  const shorter = restore(changeDraft(english, { text: 'Make it shorter' })?.draft ?? '');
  expect(shorter).toMatch(/^La prochaine étape\s: «\sask Maya\s»\.$/m);
  // No line here has a translation, so the Markdown must come back unchanged although Japanese is
  // wanted.
  const own = '## Risks\n\n- Snow';
  expect(readDraft(own, 'ja').restore(own)).toBe(own);
});
