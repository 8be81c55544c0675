/*
 * Builds the events that tell product logging what the user does with stacks. `eventBuilder` fixes
 * the class, action and object of an event and returns a function that only needs the properties
 * of one occurrence. Nothing is sent from here: a builder returns a plain object, which
 * `useStackEventReporter` can merge with what is known of the stack before it reports it.
 */
import type { QepEvent } from '#services/product-logging/contract.ts';

/**
 * Values are unknown to the compiler: a missing or misspelt property, even one that a comment
 * below names, isn't noticed when types are checked.
 */
type Properties = Record<string, unknown>;
export type StackEventBuilder = (properties: Properties) => QepEvent;

/**
 * The builder of `stackOpenEvent`, called with `{ a: 1 }`, gives class "stacks", action "open",
 * object "stack" and properties `{ a: 1 }`. The third argument is for events of another class, as
 * with signing in and the scrolling of the feed, which use "vesk".
 */
function eventBuilder(action: string, object: string, eventClass = 'stacks'): StackEventBuilder {
  // The properties are passed on as the same object, not copied. A caller that changes them
  // afterwards changes the event too.
  return (properties) => ({ class: eventClass, action, object, properties });
}

// A stack as a whole

/** Also for copies: `stackCreationType` tells. */
export const createStackEvent = eventBuilder('create', 'stack');
/** What a stack page does that has no event of its own: `stacksAction` tells. */
export const stacksActionEvent = eventBuilder('action', 'stack');
export const stackOpenEvent = eventBuilder('open', 'stack');
export const stackClickEvent = eventBuilder('click', 'stack');
export const stackArchiveEvent = eventBuilder('archive', 'stack');
export const stackUnarchiveEvent = eventBuilder('unarchive', 'stack');
export const stackDeleteEvent = eventBuilder('delete', 'stack');
/**
 * The modal is an object of its own, so showing or cancelling it doesn't count among events of
 * "stack". The deletion itself does.
 */
export const deleteStackModalShownEvent = eventBuilder('shown', 'delete_stack_modal');
export const deleteStackModalCancelEvent = eventBuilder('cancel', 'delete_stack_modal');
export const stackLeaveEvent = eventBuilder('leave', 'stack');
export const clonedStackViewClickEvent = eventBuilder('click', 'view_cloned_stack');
/**
 * The new state is told by the action, on one shared object, and not by a property.
 */
export const stackNotificationsEnabledEvent = eventBuilder('enable', 'stack_notifications');
export const stackNotificationsDisabledEvent = eventBuilder('disable', 'stack_notifications');
export const stackShareOpenEvent = eventBuilder('open', 'stack_share');
export const stackMenuOpenEvent = eventBuilder('open', 'stack_menu');
export const stackMenuCloseEvent = eventBuilder('close', 'stack_menu');
export const stackQualityFeedbackEvent = eventBuilder('submit', 'stack_quality_feedback');

/** A visitor wants to sign in. */
export const signInFromStackEvent = eventBuilder('select', 'vesk_login', 'vesk');

// What its header shows

export const stackNameEditEvent = eventBuilder('edit', 'stack_name');
/**
 * Start and cancel are about "stack_title_edit", while the edit itself is told of "stack_name".
 * Whoever follows an edit from start to end has to join the two objects.
 */
export const stackTitleEditStartEvent = eventBuilder('start', 'stack_title_edit');
export const stackTitleEditCancelEvent = eventBuilder('cancel', 'stack_title_edit');
export const stackDescriptionEditEvent = eventBuilder('edit', 'stack_description');
/**
 * Split like the title: "stack_description_edit" for start and cancel, "stack_description" for the
 * edit.
 */
export const stackDescriptionEditStartEvent = eventBuilder('start', 'stack_description_edit');
export const stackDescriptionEditCancelEvent = eventBuilder('cancel', 'stack_description_edit');
export const stackEmojiEditEvent = eventBuilder('edit', 'stack_emoji');
export const emojiPickerCloseEvent = eventBuilder('close', 'emoji_picker');
/** `stackIconUpdate` is "custom", "custom_edit" or "regular". */
export const stackIconUpdateEvent = eventBuilder('update', 'stack_icon');

// Sections

export const stackSectionCreateEvent = eventBuilder('create', 'stack_section');
export const stackSectionTitleEvent = eventBuilder('edit', 'stack_section_title');
export const stackSectionDeleteEvent = eventBuilder('delete', 'stack_section');
/** `veskCardType` is "stack_section". */
export const stackCardExpandEvent = eventBuilder('expand', 'vesk_card');
/**
 * The object doesn't say which kind of card it was, so `veskCardType` matters here as it does when
 * a card expands.
 */
export const stackCardCollapseEvent = eventBuilder('collapse', 'vesk_card');
export const stackSectionMenuOpenEvent = eventBuilder('open', 'stack_section_menu');
export const stackSectionMenuCloseEvent = eventBuilder('close', 'stack_section_menu');
export const stackNavigatorClickEvent = eventBuilder('click', 'stack_navigator');

// Links in a stack

export const stackContentAddEvent = eventBuilder('add', 'stack_content');
export const stackLinkAddEvent = eventBuilder('add', 'stack_link');
export const stackItemOpenEvent = eventBuilder('open', 'stack_item');
export const stackItemRenameEvent = eventBuilder('rename', 'stack_item');
/**
 * Saving and dismissing belong to "stack_item_rename", whereas the event above has the action
 * "rename" on "stack_item".
 */
export const stackItemRenameSaveEvent = eventBuilder('save', 'stack_item_rename');
export const stackItemRenameDismissEvent = eventBuilder('dismiss', 'stack_item_rename');
/**
 * Moves are told of "vesk_link", so a search for the object "stack_item" doesn't find them. The
 * class is still "stacks".
 */
export const stackItemMoveEvent = eventBuilder('move', 'vesk_link');
export const stackCommentAddEvent = eventBuilder('add', 'stack_comment');
export const stackCommentEditEvent = eventBuilder('edit', 'stack_comment');
export const stackCommentDeleteEvent = eventBuilder('delete', 'stack_comment');

// The chat beside a stack, and the sources of answers

/** `stackSuggestionType` tells which of ours it was; `predictionId` names one that the assistant has made. */
export const promptSuggestionClickEvent = eventBuilder('click', 'prompt_suggestion');
export const promptSubmittedEvent = eventBuilder('submit', 'prompt');
export const stackChatOpenEvent = eventBuilder('open', 'stack_chat');
export const stackChatCloseEvent = eventBuilder('close', 'stack_chat');
export const stackSourcesExpandEvent = eventBuilder('expand', 'stack_sources');
export const stackSourcesCollapseEvent = eventBuilder('collapse', 'stack_sources');
/**
 * Neither expanding nor collapsing: this has an object of its own, apart from "stack_sources".
 */
export const stackSourcesMoreEvent = eventBuilder('click', 'more_stack_sources');
export const stackSourceClickEvent = eventBuilder('click', 'stack_source');
export const answerSourceToStackEvent = eventBuilder('add', 'answer_source_to_stack');

// Suggested stacks

export const suggestedStackPromoteEvent = eventBuilder('promote', 'suggested_stack');
/** `dismissSuggestedStackType` tells why. */
export const suggestedStackDismissEvent = eventBuilder('dismiss', 'suggested_stack');

// The list of stacks

export const newStackEvent = eventBuilder('click', 'vesk_new_stack');
export const stacksPageOpenEvent = eventBuilder('open', 'stacks_page');
export const stackFilterChangeEvent = eventBuilder('change', 'stack_filter');
export const stackSortMenuOpenEvent = eventBuilder('open', 'stack_sort_menu');
/** `sortOptionType` is such as "last_viewed_desc", or "clear". */
export const stackSortChangeEvent = eventBuilder('change', 'stack_sort');
export const stacksEmptyStateEvent = eventBuilder('shown', 'stacks_empty_state');
export const stacksTabViewEvent = eventBuilder('view', 'stacks_tab');
/** Of the stacks on the start page; `scrollDepth` counts the cards above. */
export const feedScrollEvent = eventBuilder('scroll', 'feed', 'vesk');
export const stackResultImpressionEvent = eventBuilder('shown', 'stack_result');
export const stackSearchClickEvent = eventBuilder('click', 'stack_search');
/** `endReason` tells how. */
export const stackSearchEndEvent = eventBuilder('end', 'stack_search');

// Sharing

export const onMemberSelectedEvent = eventBuilder('select', 'stack_sharing_member');
/**
 * Differs from the selection above by its action alone.
 */
export const onAddSharingMemberEvent = eventBuilder('add', 'stack_sharing_member');

// Verification of links

export const verificationCreatedEvent = eventBuilder('create', 'stack_item_verification');
export const verificationUpdatedEvent = eventBuilder('update', 'stack_item_verification');
/**
 * Start and cancel concern "stack_item_verification_removal". A finished removal is told of
 * "stack_item_verification", the object that creating and updating use as well.
 */
export const verificationRemovalStartEvent = eventBuilder(
  'start',
  'stack_item_verification_removal',
);
export const verificationRemovalCancelEvent = eventBuilder(
  'cancel',
  'stack_item_verification_removal',
);
export const verificationRemovedEvent = eventBuilder('remove', 'stack_item_verification');

/** A stack that the user has made here, by its first edit. */
export function stackCreationEvent(
  stackId: string | undefined,
  createStackSessionId: string | undefined,
  numberOfLinks = 0,
): QepEvent {
  // The fixed values describe a stack that has just been made: owned by the user, shared with
  // nobody, without suggestions. Called as `stackCreationEvent('a', undefined, 3)`, it gives
  // `numberOfLinks` 3 and keeps the key `createStackSessionId` with the value undefined. When such
  // properties are spread over others, as `useStackEventReporter` does, an undefined one replaces
  // a value that was known.
  return createStackEvent({
    isOwner: true,
    isShared: false,
    stackId,
    numberOfLinks,
    createStackSessionId,
    featureLine: 'stacks',
    actionSurfaceComponent: 'stacks',
    numSuggestions: 0,
  });
}
