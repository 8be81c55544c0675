/** A ".desktop" file: how programs tell a Linux desktop what they are and how they are started. */
export function desktopEntry(fields: Readonly<Record<string, string | boolean>>): string {
  const lines = Object.entries(fields).map(([key, value]) => `${key}=${escaped(String(value))}`);
  return `[Desktop Entry]\nType=Application\n${lines.join('\n')}\n`;
}

/**
 * A command for the field "Exec". The place for a link, "%u", may stand among the arguments. Quotes
 * stand only where they must: "xdg-open" takes them for a part of the argument.
 */
export function execCommand(command: readonly string[]): string {
  const quoted = (argument: string) => {
    const literal = argument.replaceAll('%', '%%');
    if (/^[^\s"'\\<>~|&;$*?#()`]+$/.test(literal)) return literal;
    return `"${literal.replaceAll(/["`$\\]/g, '\\$&')}"`;
  };
  return command.map((argument) => (argument === '%u' ? argument : quoted(argument))).join(' ');
}

function escaped(value: string): string {
  return value.replaceAll('\\', '\\\\').replaceAll('\n', '\\n').replaceAll('\r', '\\r');
}
