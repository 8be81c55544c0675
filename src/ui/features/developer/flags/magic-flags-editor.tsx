/*
 * Edits the magic flags, a set of names with texts that is held in a shared atom. The form adds
 * one flag, each row can remove its own, and a pasted JSON text replaces the whole set. In the
 * other direction the set can be copied as JSON or as an address of this page that carries the
 * JSON in its query. Each change puts a new object into the atom, while half-typed input stays in
 * local state.
 */
import { useAtom } from 'jotai';
import { useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { Button } from '#ui/design/button/button.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Table } from '#ui/design/table/table.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { copyText } from '#ui/page/copy-text.ts';
import { magicFlagsAtom, magicFlagsQueryKey, readMagicFlags } from '#ui/page/flags/magic-flags.ts';
import * as styles from '../developer.css.ts';

/** Milliseconds for which a pasted text stays in view. */
const pastedTimeMs = 250;

/** What the cloud is asked to do otherwise for the questions of this window. */
export function MagicFlagsEditor() {
  const [flags, setFlags] = useAtom(magicFlagsAtom);
  const [name, setName] = useState('');
  const [value, setValue] = useState('');
  const [pasted, setPasted] = useState('');
  // Made from the flags in force and used by both copy buttons, so a pasted text that was refused
  // is never part of a copy.
  const json = JSON.stringify(flags);

  // Runs at every change of the text area, so the text has to be complete at once, as it is when
  // pasted.
  const paste = (text: string) => {
    // Set before the text is read, so that a refused text stays in view and can be corrected.
    setPasted(text);
    // Chats and documents make typographic quotes of them.
    const plain = text.replaceAll(/[\u201c\u201d]/g, '"').replaceAll(/[\u2018\u2019]/g, "'");
    // A text that is not JSON and JSON of the wrong shape both end in the catch below, and the
    // flags stay as they were.
    try {
      const next = readMagicFlags(JSON.parse(plain));
      if (!next) throw new Error('An object of names and texts is expected');
      // Replaces the set and does not merge: with a and b present, pasting only c leaves only c.
      setFlags(next);
      // Reached only on success. The area is then emptied for the next paste.
      setTimeout(() => setPasted(''), pastedTimeMs);
    } catch (error) {
      // Anything can be thrown in JavaScript, so the message is read only from a real Error.
      const reason = error instanceof Error ? error.message : String(error);
      showSnackbar({ title: `Invalid JSON: ${reason}` });
    }
  };
  return (
    <div className={styles.block}>
      <div className={styles.line}>
        <Button
          variant="opacity"
          size="small"
          onClick={() =>
            void copyText(
              `${location.origin}/?${new URLSearchParams({ [magicFlagsQueryKey]: json })}`,
            )
          }
        >
          Generate Configuration URL
        </Button>
        <Button
          variant="opacity"
          size="small"
          onClick={() => void copyText(json, t('copied_to_clipboard'))}
        >
          Copy Configuration
        </Button>
      </div>
      {Object.keys(flags).length === 0 ? (
        <Text size="small" color="subtle">
          <i>No magic flags added</i>
        </Text>
      ) : (
        <Table aria-label="Magic flags" spacing="small">
          <Table.Header>
            <Table.Row>
              <Table.HeaderCell>Flag name</Table.HeaderCell>
              <Table.HeaderCell>Value</Table.HeaderCell>
              <Table.HeaderCell />
            </Table.Row>
          </Table.Header>
          <Table.Body>
            {Object.entries(flags).map(([key, text]) => (
              <Table.Row key={key}>
                <Table.Cell>{key}</Table.Cell>
                <Table.Cell>{text}</Table.Cell>
                <Table.Cell>
                  <Button
                    variant="transparent"
                    size="small"
                    aria-label={`Remove ${key}`}
                    onClick={() => {
                      // Copies all flags but this one and leaves the old object as it is: removing
                      // a from { a: '1', b: '2' } gives { b: '2' }.
                      const { [key]: _, ...others } = flags;
                      setFlags(others);
                    }}
                  >
                    Remove
                  </Button>
                </Table.Cell>
              </Table.Row>
            ))}
          </Table.Body>
        </Table>
      )}
      <form
        className={styles.line}
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load the page anew.
          event.preventDefault();
          // A name of blanks alone is ignored. The value may be empty.
          if (!name.trim()) return;
          // The name is trimmed but the value is kept as typed. A name that exists is overwritten:
          // with { a: '1' }, adding ' a ' and '2' gives { a: '2' }.
          setFlags({ ...flags, [name.trim()]: value });
          setName('');
          setValue('');
        }}
      >
        <TextInput.Container className={styles.grow}>
          <TextInput.Input
            placeholder="Magic Flag"
            value={name}
            onChange={(event) => setName(event.target.value)}
          />
        </TextInput.Container>
        <TextInput.Container className={styles.grow}>
          <TextInput.Input
            placeholder="Value"
            value={value}
            onChange={(event) => setValue(event.target.value)}
          />
        </TextInput.Container>
        <Button variant="opacity" type="submit">
          Add Flag
        </Button>
      </form>
      <TextArea
        rows={3}
        placeholder="Paste magic flag configuration..."
        value={pasted}
        onChange={(event) => paste(event.target.value)}
      />
    </div>
  );
}
