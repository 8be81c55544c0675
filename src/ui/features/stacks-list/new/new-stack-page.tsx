/*
 * Shows a form for the name and description of a new stack and sends both as updates to a stack
 * that doesn't exist yet. The button, the Enter key and a click beside the fields all lead to
 * create, which lets one request run at a time. On success the page of the stack replaces this one
 * in the history; on failure the fields are unlocked with their text kept, for another try.
 */
import {
  type FocusEvent,
  type FormEvent,
  type KeyboardEvent,
  useEffect,
  useRef,
  useState,
} from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { Button } from '#ui/design/button/button.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import {
  fieldUpdate,
  StackIcon,
  useApplyStackUpdates,
  useStackRoutes,
} from '#ui/features/stacks/entry.ts';
import * as styles from './new-stack-page.css.ts';

/** UTF-16 code units that the cloud takes. */
const mostOfName = 180;
const mostOfDescription = 4000;

/** A stack begins with its name. Once it is made, its own page takes this one's place. */
export function NewStackPage() {
  const { t } = useTranslation();
  const { search, state } = useLocation();
  const navigate = useNavigate();
  const routes = useStackRoutes();
  // However often the form is sent, the cloud makes one stack.
  const [mutationRequestId] = useState(() => crypto.randomUUID());
  // Made in the state's initial function, so the id stays the same through all renders of this
  // page.
  const [sessionId] = useState(() => crypto.randomUUID());
  const applyUpdates = useApplyStackUpdates({ stack: undefined, mutationRequestId, sessionId });
  const [name, setName] = useState('');
  const [description, setDescription] = useState('');
  const [isCreating, setIsCreating] = useState(false);
  // A ref, because create goes on after its await with the values of an old render and must learn
  // whether the page is still there now.
  const isOpen = useRef(true);
  useEffect(() => {
    // The title found here is put back on leaving. isOpen is set to true again because the effect
    // can run more than once, for instance when t changes, and each cleanup sets it to false.
    const { title } = document;
    document.title = t('new_stack');
    isOpen.current = true;
    return () => {
      document.title = title;
      isOpen.current = false;
    };
  }, [t]);

  async function create() {
    const [cleanName, cleanDescription] = [name.trim(), description.trim()];
    // A name of spaces alone sends nothing. The second check stops an Enter or blur that comes
    // while a request runs.
    if (!cleanName || isCreating) return;
    setIsCreating(true);
    try {
      // Name and description go in one call; an empty description is left out.
      const stack = await applyUpdates([
        fieldUpdate('name_update', cleanName),
        ...(cleanDescription ? [fieldUpdate('description_update', cleanDescription)] : []),
      ]);
      const shareId = getStackShareId(stack);
      // Whoever has gone elsewhere meanwhile stays there.
      if (!isOpen.current) return;
      // Without a share id the list of stacks is opened instead. Replacing the entry keeps the
      // Back button from returning to a form that is already done, and search and state are
      // carried over.
      const pathname = shareId ? routes.stack({ shareId }) : routes.stacks();
      void navigate({ pathname, search }, { replace: true, state });
    } catch (error) {
      reportLogOnlyError(ensureErrorObject(error), 'Failed to create a stack');
      showSnackbar({ title: t('stack_creation_failed') });
      // Only a failure unlocks the form. After a success it stays locked until the page is gone,
      // so no further request can start in between.
      setIsCreating(false);
    }
  }

  function handleSubmit(event: FormEvent) {
    event.preventDefault();
    void create();
  }

  function handleKeyDown(event: KeyboardEvent) {
    // Shift+Enter still breaks the line in the description, while in the name the change handler
    // turns the break into a space. During composition Enter confirms the characters of an input
    // method and must not send the form.
    if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return;
    event.preventDefault();
    void create();
  }

  // React's blur events bubble, so the form hears of both fields. Going from the name to the
  // description gives a relatedTarget and sends nothing; a click on the bare page gives null.
  // Changing to another window gives null too, but then the document has no focus.
  function handleBlur({ relatedTarget }: FocusEvent) {
    // A click beside the fields ends the writing. Another button or window has a meaning of its own.
    if (relatedTarget === null && document.hasFocus()) void create();
  }

  return (
    <form className={styles.page} onSubmit={handleSubmit} onBlur={handleBlur}>
      <StackIcon size={64} />
      <TextArea
        isTransparent
        autoFocus
        aria-label={t('stack_title_placeholder')}
        placeholder={t('stack_title_placeholder')}
        maxLength={mostOfName}
        readOnly={isCreating}
        value={name}
        onChange={(event) => setName(event.currentTarget.value.replace(/[\r\n]+/g, ' '))}
        onKeyDown={handleKeyDown}
        className={styles.name}
      />
      <TextArea
        isTransparent
        aria-label={t('stack_description_placeholder')}
        placeholder={t('stack_description_placeholder')}
        maxLength={mostOfDescription}
        readOnly={isCreating}
        value={description}
        onChange={(event) => setDescription(event.currentTarget.value)}
        onKeyDown={handleKeyDown}
        className={styles.description}
      />
      <div className={styles.actions}>
        <Button
          type="submit"
          variant="primary"
          size="large"
          disabled={!name.trim()}
          isLoading={isCreating}
        >
          {t('create_stack')}
        </Button>
      </div>
    </form>
  );
}
