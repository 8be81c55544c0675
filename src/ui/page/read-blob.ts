/** An address that holds the data itself, so that it can be kept. */
export function readAsDataUrl(blob: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });
}

export async function readAsBase64(blob: Blob): Promise<string> {
  // Behind the comma. Of nothing there is none.
  return (await readAsDataUrl(blob)).replace(/^[^,]*,?/, '');
}
