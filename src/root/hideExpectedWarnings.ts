/** The toolkit's words for apps that store where their user is, and for routes that are easily mixed up. */
const EXPECTED_WARNINGS = /^(Non-serializable values were found|Found screens with the same name)/;

/** Screens hand each other functions, and the first tab is called like what holds it: no news to a developer. */
export function hideExpectedWarnings(): void {
  const { warn } = console;
  console.warn = (...message: unknown[]) => {
    if (!EXPECTED_WARNINGS.test(String(message[0]))) warn(...message);
  };
}
