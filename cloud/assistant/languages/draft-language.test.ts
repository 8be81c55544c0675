import { expect, it } from 'vitest';
import { changeDraft } from '../drafts/change-draft.ts';
import { readDraft } from './draft-language.ts';
import { draftPhrases } from './draft-phrases.ts';

it.each(['fr', 'ja'] as const)(
  'what drafts say in %s is understood when they are changed',
  (language) => {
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
  const draft = 'Bonjour Oliver,\n\nThe budget is €6.4 million.\n\nCordialement,\nÉlise';
  const { english, restore } = readDraft(draft, undefined);
  const changed = changeDraft(english, { text: 'Make it more informal' })?.draft ?? '';
  expect(restore(changed)).toBe(
    'Salut Oliver!\n\nThe budget is €6.4 million.\n\nÀ bientôt,\nÉlise',
  );
  const own = '## Risks\n\n- Snow';
  expect(readDraft(own, 'ja').restore(own)).toBe(own);
});
