const VISIBLE_CHARACTERS = 3;

/** An address that others may see over the user's shoulder: "exa****@example.com". Empty for what is no address. */
export function _onSettingEmail(email: string): string {
  const [name, domain] = email.split('@');
  if (!name || domain === undefined) return '';
  return `${name.slice(0, VISIBLE_CHARACTERS)}${'*'.repeat(Math.max(0, name.length - VISIBLE_CHARACTERS))}@${domain}`;
}
