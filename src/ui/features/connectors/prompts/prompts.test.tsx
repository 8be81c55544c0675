/*
 * Checks the connect prompts in a real browser page, some rendered alone with a spy for onSubmit,
 * others through a small page that uses useConnectWithPrompts as an app would. The latter tests
 * first fill the shared cloud object with connectors, connections and an answer of callApiV2, then
 * render and click. Most expectations are awaited and retried, while a few read the state at once
 * on purpose, after everything before them has settled.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import { connection, connector, provideConnectors } from '../testing/provide-connectors.ts';
import { ConnectorFieldPromptModal } from './connector-field-prompt-modal.tsx';
import { GenericConnectPrompt } from './generic-connect-prompt.tsx';
import { RemoteMcpConnectModal } from './remote-mcp-connect-modal.tsx';
import { useConnectWithPrompts } from './use-connect-with-prompts.tsx';

/**
 * Shared by the tests, which write to it before they render the page.
 */
const { cloud } = provideConnectors();
const ignore = () => {};

test('an app gets what it asks for, when all of it is there', async () => {
  const auth_details = { prompt_configuration: { fields: ['subdomain', 'api_key'] } };
  const zendesk = connector('zendesk', 'Zendesk', { auth_details });
  const onSubmit = vi.fn();
  const screen = await renderInTheme(
    <ConnectorFieldPromptModal connector={zendesk} onSubmit={onSubmit} onCancel={ignore} />,
  );
  const add = screen.getByRole('button', { name: 'Add' });
  const [subdomain, key] = [screen.getByLabelText(/subdomain/), screen.getByLabelText('API Key')];
  // The type follows from secretFields, which contains api_key but not subdomain.
  await expect.element(key).toHaveAttribute('type', 'password');
  await subdomain.fill('brightwater');
  // One of two fields is filled, which isn't enough.
  await expect.element(add).toBeDisabled();
  // A single space counts as filled and is handed on untrimmed, as the expected call shows.
  await key.fill(' ');
  await add.click();
  expect(onSubmit).toHaveBeenCalledWith({ subdomain: 'brightwater', api_key: ' ' });
});

test('a server of tools needs a safe address and the fields of its method alone', async () => {
  const onSubmit = vi.fn();
  const server = connector('remote_mcp', 'Tools');
  const screen = await renderInTheme(
    <RemoteMcpConnectModal connector={server} onSubmit={onSubmit} onCancel={ignore} />,
  );
  await expect.element(screen.getByRole('dialog', { name: 'Connect Tools' })).toBeVisible();
  const add = screen.getByRole('button', { name: 'Add' });
  const address = screen.getByLabelText('Server address');
  const warning = screen.getByText('URL must start with https://');
  await expect.element(warning).not.toBeInTheDocument();
  // The three fail in different ways: another scheme, no scheme, and no address at all.
  for (const wrong of ['http://tools.example', 'tools.example', 'no address']) {
    await address.fill(wrong);
    await expect.element(warning).toBeVisible();
    await expect.element(add).toBeDisabled();
  }
  // The spaces around the address are expected to be gone in what is submitted.
  await address.fill(' https://tools.example/mcp ');
  await screen.getByRole('tab', { name: 'Auth token' }).click();
  const token = screen.getByLabelText('Access token');
  // Unlike the space in the API key above, blanks alone don't count as a token.
  await token.fill('  ');
  await expect.element(add).toBeDisabled();
  // Only the outer spaces go: 'Bearer secret' is submitted with its first word.
  await token.fill(' Bearer secret ');
  await expect.element(token).toHaveAttribute('type', 'password');
  await screen.getByRole('button', { name: 'Show auth token' }).click();
  await expect.element(token).toHaveAttribute('type', 'text');
  await add.click();
  // The spy closes nothing, so the same dialog is still open with its token entered. The second
  // call must carry no auth_token all the same, because the method has changed.
  await screen.getByRole('tab', { name: 'Dynamic Registration' }).click();
  await add.click();
  const mcp_server_uri = 'https://tools.example/mcp';
  expect(onSubmit.mock.calls).toEqual([
    [{ mcp_server_uri, auth_method: 'token', auth_token: 'Bearer secret' }],
    [{ mcp_server_uri, auth_method: 'oauth' }],
  ]);
});

test('each app has the prompt that it needs, and cancelling connects nothing', async () => {
  const apps = [
    connector('slack', 'Slack'),
    connector('salesforce', 'Salesforce'),
    connector('remote_mcp', 'Tools'),
  ];
  cloud.connectors = apps;
  const screen = await renderInTheme(<Page apps={apps} />);
  // The close buttons of the three prompts share this name, so one helper serves them all.
  const cancel = () => screen.getByRole('button', { name: 'Close modal' }).click();
  const dialog = screen.getByRole('dialog');
  for (const [app, text] of [
    ['Slack', 'Vesk respects app permissions'],
    ['Salesforce', 'Heads up before you try to connect'],
    ['Tools', 'Third-party servers'],
  ] as const) {
    await screen.getByRole('button', { name: app }).click();
    await expect.element(dialog.getByText(text)).toBeVisible();
    await cancel();
    // Waits until the dialog is gone, as the next round looks for a dialog again and must not find
    // the old one.
    await expect.element(dialog).not.toBeInTheDocument();
  }
  // Three prompts have been opened and closed by now, and none may have called the cloud.
  expect(cloud.callApiV2).not.toHaveBeenCalled();

  // The connection carries the same id, 'new', that the call answers with. Both are set before the
  // prompt is opened, so they are ready when the form is sent.
  cloud.connections = [connection('remote_mcp', 'new')];
  cloud.callApiV2.mockResolvedValue({ connection_id: 'new' });
  await screen.getByRole('button', { name: 'Tools' }).click();
  await screen.getByRole('button', { name: 'Continue' }).click();
  await screen.getByLabelText('Server address').fill('https://tools.example/mcp');
  await screen.getByRole('tab', { name: 'Auth token' }).click();
  await screen.getByLabelText('Access token').fill('secret');
  await screen.getByRole('button', { name: 'Add' }).click();
  await expect.element(dialog).not.toBeInTheDocument();
  // Neither the order nor the number of events matters here, only that each of the three actions
  // occurs.
  expect(cloud.events.map(({ action }) => action)).toEqual(
    expect.arrayContaining(['show', 'cancel', 'connect']),
  );
});

test('a key that the app refuses can be corrected, and nothing else has to be entered again', async () => {
  const zendesk = {
    ...connector('zendesk', 'Zendesk'),
    auth_details: { prompt_configuration: { fields: ['subdomain', 'api_key'] } },
  };
  cloud.connectors = [zendesk];
  cloud.connections = [connection('zendesk', 'new')];
  // Rejects a single call, so the first attempt fails and a later one can be given another answer.
  cloud.callApiV2.mockRejectedValueOnce(new Error('Wrong key'));
  const screen = await renderInTheme(<Page apps={[zendesk]} />);
  await screen.getByRole('button', { name: 'Zendesk' }).click();
  await screen.getByLabelText('Your Zendesk subdomain').fill('brightwater');
  await screen.getByLabelText('API Key').fill('wrong');
  await screen.getByRole('button', { name: 'Add' }).click();
  await expect.element(screen.getByText('Wrong key')).toBeVisible();
  // The prompt must survive the failure with its values. Only the key is filled again below, so
  // the second attempt relies on this subdomain.
  await expect.element(screen.getByLabelText('Your Zendesk subdomain')).toHaveValue('brightwater');

  cloud.callApiV2.mockResolvedValue({ connection_id: 'new' });
  await screen.getByLabelText('API Key').fill('right');
  await screen.getByRole('button', { name: 'Add' }).click();
  await expect.element(screen.getByText(/Zendesk was successfully connected/)).toBeVisible();
  // After a success the prompt starts afresh: what was entered for the earlier connection must not
  // come back.
  await screen.getByRole('button', { name: 'Zendesk' }).click();
  await expect.element(screen.getByLabelText('Your Zendesk subdomain')).toHaveValue('');
});

test('a server that is connected late closes no other prompt', async () => {
  const apps = [connector('slack', 'Slack'), connector('remote_mcp', 'Tools')];
  cloud.connectors = apps;
  cloud.connections = [connection('remote_mcp', 'new')];
  // Keeps the answer in the hands of the test, so that the request stays open while the first
  // prompt is closed and another one opened.
  const answer = Promise.withResolvers<object>();
  cloud.callApiV2.mockReturnValue(answer.promise);
  const screen = await renderInTheme(<Page apps={apps} />);
  await screen.getByRole('button', { name: 'Tools' }).click();
  await screen.getByRole('button', { name: 'Continue' }).click();
  await screen.getByLabelText('Server address').fill('https://tools.example/mcp');
  await screen.getByRole('tab', { name: 'Auth token' }).click();
  await screen.getByLabelText('Access token').fill('secret');
  await screen.getByRole('button', { name: 'Add' }).click();
  // Closes the form while its request is still pending.
  await userEvent.keyboard('{Escape}');
  await screen.getByRole('button', { name: 'Slack' }).click();
  const slack = screen.getByText('Vesk respects app permissions');
  await expect.element(slack).toBeVisible();
  // Must come after the Slack prompt is visible, since the test is about a late answer that meets
  // a different prompt.
  answer.resolve({ connection_id: 'new' });
  await expect.element(screen.getByText(/Tools.*connected|connected.*Tools/i)).toBeVisible();
  // With all that was set off by then.
  await screen.rerender(<Page apps={apps} />);
  // Reads the page at once, without retrying. A prompt closed by the late answer would give 0
  // here, and one shown twice would give 2.
  expect(slack.elements()).toHaveLength(1);
});

// Builds the same element with another isLoading, so that rerendering updates the mounted prompt
// instead of replacing it.
test('the keyboard stays in the dialog while its app is being connected', async () => {
  const prompt = (isLoading: boolean) => (
    <GenericConnectPrompt
      connectorName="Slack"
      connectorIcon={null}
      veskConnectorId="slack"
      isLoading={isLoading}
      onConnect={ignore}
      onCancel={ignore}
    />
  );
  const screen = await renderInTheme(prompt(false));
  // Puts the focus on the very button that goes into its loading state next. Without this step the
  // test wouldn't show that the focus moves from there to the dialog.
  screen.getByRole('button', { name: 'Connect', exact: true }).element().focus();
  await screen.rerender(prompt(true));
  await expect.element(screen.getByRole('dialog')).toHaveFocus();
});

/**
 * Offers a button for each app, named after it, and renders the prompts of the hook beside them.
 * The tests open a prompt by clicking the button with the name of the app.
 */
function Page({ apps }: { apps: ReturnType<typeof connector>[] }) {
  const { connect, prompts } = useConnectWithPrompts();
  return (
    <>
      {apps.map((app) => (
        <button key={app.id_attrs?.type} type="button" onClick={() => connect(app)}>
          {app.branding?.display_name}
        </button>
      ))}
      {prompts}
    </>
  );
}
