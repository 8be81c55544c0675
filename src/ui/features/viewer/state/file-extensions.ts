import { fileExtension } from '#runtime/text/file-name.ts';

/** In small letters, without its dot. */
export function getFileExtension(fileName = ''): string {
  return fileExtension(fileName).toLowerCase();
}

/** As it is written, with its dot: ".PDF". "" when there is none. */
export function getDottedExtension(fileName = ''): string {
  const extension = fileExtension(fileName);
  return extension && `.${extension}`;
}

/** Shown slide by slide instead of as one long list of pages. */
export function isPresentationFile(fileName?: string): boolean {
  return presentationExtensions.has(getDottedExtension(fileName).toLowerCase());
}

const endings = (names: string): ReadonlySet<string> =>
  new Set(names.split(' ').map((name) => `.${name}`));

export const presentationExtensions = endings('key odp pot potm potx pps ppsm ppsx ppt pptm pptx');
export const wordExtensions = endings('doc docm docx dot dotm dotx odt pages rtf');
export const spreadsheetExtensions = endings('csv numbers ods tsv xls xlsb xlsm xlsx xltx');

export const documentExtensions: ReadonlySet<string> = new Set([
  ...endings('ai eps epub pdf ps'),
  ...wordExtensions,
  ...presentationExtensions,
]);
/** Documents that are written in a browser. Their files hold no more than an address. */
export const cloudDocumentExtensions = endings('gdoc gsheet gslides paper scrivo scrivot');

export const imageExtensions = endings('bmp gif jpeg jpg png svg webp');
export const furtherImageExtensions = endings(
  '3fr arw avif cr2 cr3 crw dng heic heif ico jfif nef orf pef psd raf raw rw2 tga tif tiff',
);
export const videoExtensions = endings(
  '3gp avi flv m2ts m4v mkv mov mp4 mpeg mpg mts ogv ts vob webm wmv',
);
export const audioExtensions = endings('aac aif aiff flac m4a mp3 oga ogg opus wav wma');

export const linkFileExtensions = endings('url webloc weblink');
export const rawHtmlExtensions = endings('htm html xhtml');
export const textExtensions = endings(
  'bash bat c cc cfg conf cpp cs css dart diff env gitignore go gradle graphql h hpp ini ics java js ' +
    'json jsonl jsx kt less log lua m markdown md mjs patch php pl plist properties proto ps1 py r rb ' +
    'rs sass scala scss sh sql srt svelte swift tex text toml tsx txt vb vcf vtt vue xml yaml yml zsh',
);

export const archiveExtensions = endings('7z gz jar rar tar tgz zip');
export const model3dExtensions = endings('3ds dae fbx glb obj ply stl');

/** Programs, and what only one program can open. */
export const unsupportedExtensions = endings(
  'apk app bin db deb dll dmg dwg exe img iso msi pkg pst rpm sldasm sldprt so sqlite',
);
