import type { QepEvent } from '#analytics/events/event-record.ts';

/** What is known about the image or media result that the drawer shows. */
export interface MultimediaDrawerProperties {
  resultUuid?: string | undefined;
  /** On the conversation page: the session that the conversation started from, if any. */
  searchSessionId?: string | undefined;
  /** What the result was opened from. */
  actionSurfaceComponent?: 'llm_refs' | 'result_row' | undefined;
  veskActionSurface?: string | undefined;
  featureLine?: string | undefined;
  conversationId?: string | undefined;
  fileTypeCategory?: string | undefined;
  /** For a click: what the user did with the result. */
  miltimediaActionType?: 'open_file' | 'copy_link' | 'add_to_stack' | undefined;
  /** Whether text was recognised in the result. */
  hasOcrText?: boolean | undefined;
  veskSurface?: string | undefined;
  veskExperience?: string | undefined;
}

// "miltimedia" is how the stored events have always spelt it.
const drawer = 'vesk_miltimedia_drawer';

export function multimediaDrawerOpenEvent(properties: MultimediaDrawerProperties): QepEvent {
  return { class: 'vesk', action: 'open', object: drawer, properties: { ...properties } };
}

export function multimediaDrawerCloseEvent(properties: MultimediaDrawerProperties): QepEvent {
  return { class: 'vesk', action: 'close', object: drawer, properties: { ...properties } };
}

/** The user did something with the result that the drawer shows. */
export function multimediaDrawerActionClickEvent(properties: MultimediaDrawerProperties): QepEvent {
  const object = `${drawer}_action_button`;
  return { class: 'vesk', action: 'click', object, properties: { ...properties } };
}
