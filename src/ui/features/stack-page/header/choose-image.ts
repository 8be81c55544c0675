/** Lets the user choose a picture. Never resolves when they don't. */
export function chooseImage(): Promise<File | undefined> {
  const { promise, resolve } = Promise.withResolvers<File | undefined>();
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = 'image/png, image/jpeg, image/gif, image/tiff';
  input.addEventListener('change', () => resolve(input.files?.[0]), { once: true });
  input.click();
  return promise;
}
