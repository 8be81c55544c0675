/**
 * Without the signs that turn the letters after them around, as names of files and pages may have them: "gnp.exe"
 * reads "exe.png", and so does the rest of a sentence with its figures.
 */
export function keepDirection(text: string): string {
  return text.replace(/[\u202d\u202e]/g, '');
}
