import { useEffect, useMemo, useState } from 'react';
import { codeColors } from './code-colors.css.ts';
import { loadCodeLanguage, splitCode } from './code-pieces.ts';

interface ColoredCodeProps {
  code: string;
  /** As it stands in markdown, behind the three ticks. */
  language: string;
}

/** The text of a block of code. It has its colours as soon as the language is loaded. */
export function ColoredCode({ code, language }: ColoredCodeProps) {
  const [isLoaded, setIsLoaded] = useState(false);
  // biome-ignore lint/correctness/useExhaustiveDependencies: there are other pieces then
  const pieces = useMemo(() => splitCode(code, language), [code, language, isLoaded]);
  const isPlain = !pieces;
  useEffect(() => {
    if (isPlain) void loadCodeLanguage(language).then(setIsLoaded);
  }, [isPlain, language]);
  if (!pieces) return code;
  return pieces.map(({ text, kind }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: pieces have no other name
    <span key={index} className={kind && codeColors[kind]}>
      {text}
    </span>
  ));
}
