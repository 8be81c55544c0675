import type { PlainMessageKey } from '#i18n/i18n.ts';

export interface StarterPrompt {
  textKey: PlainMessageKey;
  /** The text of an answer that needs no assistant. */
  answerKey?: PlainMessageKey;
  /** The user chooses a video before it is asked. */
  needsVideo?: boolean;
}

/** The last ones give way to what is suggested to the user alone. */
export const starterPrompts: readonly StarterPrompt[] = [
  {
    textKey: 'assistant_empty_chat_promotion_static_transcribe_video_suggestion',
    needsVideo: true,
  },
  { textKey: 'assistant_empty_chat_promotion_catch_me_up' },
  { textKey: 'assistant_empty_chat_promotion_brainstorm_ideas' },
  {
    textKey: 'assistant_empty_chat_promotion_static_describe_an_image_and_find_it_suggestion',
    answerKey: 'prescribed_answer_empty_chat_promotion_describe_an_image_and_find_it',
  },
  {
    textKey: 'assistant_empty_chat_promotion_learn_what_i_can_do_with_vesk',
    answerKey: 'prescribed_answer_empty_chat_promotion_learn_what_i_can_do_with_vesk',
  },
];
