export const ruleEmail = /^\w+([-+.]\w+)*@\w+([-.]\w+)*\.\w+([-.]\w+)*$/;
/** A Chinese mobile phone number. */
export const rulePhone = /^[1]([3-9])[0-9]{9}$/;
/** At least 8 characters, with a digit, a lower-case letter and an upper-case letter. */
export const rulePSD = /^.*(?=.{8,16})(?=.*\d)(?=.*[a-z])(?=.*[A-Z])(?=.*[A-Za-z]+).*$/;
/** The characters that are allowed in a new password. */
export const rulePSDInput = /^[A-Za-z0-9\d~!#@$%^*&()_+{}[\]|\\;:'",<.>/?]+$/;
export const ruleInputPsd = /^[A-Za-z0-9]+$/;
/** Digits only. An empty input is fine, too. */
export const ruleInputCode = /^\d{0,}$/;

export const PASSWORD_LENGTH = { min: 8, max: 16 };
/** Tells iPhones which passwords to suggest. By default, these have hyphens, which aren't allowed. */
export const IPHONE_PASSWORD_RULES =
  'minlength: 8; maxlength: 16; required: lower; required: upper; required: digit;';
export const CODE_LENGTH = 6;
