const VISIBLE_CHARACTER_COUNT = 3;

/**
 * Hides most of an email address from other people who look at the screen: "exa****@example.com". Returns an empty
 * string if the address is invalid.
 */
export function _onSettingEmail(email: string): string {
  const [name, domain] = email.split('@');
  if (!name || domain === undefined) return '';
  return `${name.slice(0, VISIBLE_CHARACTER_COUNT)}${'*'.repeat(Math.max(0, name.length - VISIBLE_CHARACTER_COUNT))}@${domain}`;
}
