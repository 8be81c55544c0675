import { nameToEmoji } from 'gemoji';

/** What the chat app calls otherwise than everybody else. */
const ownNames: Readonly<Record<string, string>> = {
  rolling_on_the_floor_laughing: '🤣',
  smiling_face_with_3_hearts: '🥰',
  'star-struck': '🤩',
  hugging_face: '🤗',
  thinking_face: '🤔',
  face_with_raised_eyebrow: '🤨',
  face_with_rolling_eyes: '🙄',
  face_with_symbols_on_mouth: '🤬',
  robot_face: '🤖',
  face_palm: '🤦',
  'male-technologist': '👨‍💻',
  'female-technologist': '👩‍💻',
  rain_cloud: '🌧️',
  unicorn_face: '🦄',
  first_place_medal: '🥇',
  octagonal_sign: '🛑',
  large_orange_circle: '🟠',
  large_yellow_circle: '🟡',
  large_green_circle: '🟢',
};

/** Emoji by the names that people type between colons. */
export const emojiByName: ReadonlyMap<string, string> = new Map(
  Object.entries({ ...nameToEmoji, ...ownNames }),
);
