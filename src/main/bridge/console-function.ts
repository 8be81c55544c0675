/** The console's function of that name. Types of log lines that it doesn't know are printed as info. */
export function consoleFunction(name: string): (...args: unknown[]) => void {
  const found: unknown = Object.hasOwn(console, name) && Reflect.get(console, name);
  return typeof found === 'function' ? found.bind(console) : console.info;
}
