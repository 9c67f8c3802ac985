function isPlainObjectOrArray(value: object): boolean {
  const prototype = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === Array.prototype;
}

/**
 * Whether two values are equal. Plain objects and arrays are compared by their content, dates by their time, and
 * everything else by identity.
 */
export function isDeepEqual(first: unknown, second: unknown): boolean {
  if (Object.is(first, second)) return true;
  if (first instanceof Date && second instanceof Date) return first.getTime() === second.getTime();
  if (typeof first !== 'object' || typeof second !== 'object' || !first || !second) return false;
  if (
    Array.isArray(first) !== Array.isArray(second) ||
    !isPlainObjectOrArray(first) ||
    !isPlainObjectOrArray(second)
  )
    return false;
  const keys = Object.keys(first);
  return (
    keys.length === Object.keys(second).length &&
    keys.every((key) => key in second && isDeepEqual(first[key as never], second[key as never]))
  );
}
