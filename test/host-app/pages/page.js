// @ts-nocheck A plain script, as the browser gets it.
const { port } = globalThis.bridge;

const answers = {
  echo: ({ value }) => value,
  state: () => ({
    arguments: globalThis.bridge.arguments,
    environment: globalThis.bridge.environment,
    hostIsGone: !('vesk_host' in globalThis),
    inlineScriptRan: 'inlineScriptRan' in globalThis,
    isSecure: isSecureContext,
    origin,
    colorScheme: matchMedia('(prefers-color-scheme: dark)').matches ? 'dark' : 'light',
    field: document.getElementById('field').value,
  }),
  click: ({ element }) => document.getElementById(element).click(),
  /** Those that the page doesn't keep from the browser. */
  pressKeys: ({ keys }) =>
    keys.filter((key) => {
      const event = { ...key, bubbles: true, cancelable: true };
      // `dispatchEvent` returns false once a listener has prevented a cancelable event, so the
      // filter keeps just the keys that the page let through.
      return document.activeElement.dispatchEvent(new KeyboardEvent('keydown', event));
    }),
  navigate: ({ url }) => {
    location.href = url;
  },
  store: ({ key, value }) => {
    if (value !== undefined) localStorage.setItem(key, value);
    return localStorage.getItem(key);
  },
  // With `no-cors` the response can't be read, so "reached" says that some answer came, whatever
  // its status, and "refused" that the request failed.
  fetch: ({ url }) =>
    fetch(url, { mode: 'no-cors' }).then(
      () => 'reached',
      () => 'refused',
    ),
  image: ({ width, height }) => {
    const image = new ImageData(width, height);
    image.data.set([255, 0, 0, 255]);
    return image;
  },
  isImage: ({ value }) => value instanceof ImageData,
  sendElement: () => {
    try {
      // A DOM element can't be cloned into a message, so this throws and the error's name becomes
      // the answer.
      port.postMessage(document.body);
      return 'sent';
    } catch (error) {
      return error.name;
    }
  },
  closePort: () => port.close(),
};

document.getElementById('field').focus();

port.onmessage = async ({ data }) => {
  // The `kind` of the question picks the function. Awaiting covers plain values and promises
  // alike, and the id lets the asker match the answer.
  port.postMessage({ id: data.id, answer: await answers[data.kind](data) });
};
port.start();
