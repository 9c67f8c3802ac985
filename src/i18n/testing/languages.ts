/*
 * Lists, per language, where translated texts are expected to differ from the English ones in
 * numbers, capitals, ellipses, quotation marks and the like. The code supplies data and checks
 * nothing itself. Some lists of keys are derived from the English table on import and so follow
 * its changes; the others are written by hand and have to be updated with it. The language entries
 * combine both kinds through `assignToAll`, `exclude` and spreads, so these constants must stay
 * above them.
 */
import { en } from '../en';
import type { TranslationKey } from '../registers';

type Keys = readonly TranslationKey[];
/**
 * A missing key and an empty string differ: in `numbers` and `ellipses`, '' says something about
 * the text. Code that reads these maps has to compare with undefined instead of testing for
 * truthiness.
 */
type ByKey<T> = Readonly<Partial<Record<TranslationKey, T>>>;

/** How the texts of a language differ from the English ones. */
export interface LanguageRules {
  /** Texts with other numbers than in English, e.g. "1 24". An empty string means that they are spelled out. */
  readonly numbers?: ByKey<string>;
  /** For scripts with letter case: texts that are in capital letters, or aren't, unlike the English ones. */
  readonly capitals?: { readonly additional?: Keys; readonly exceptions?: Keys };
  /** Texts with another ellipsis than the English text. An empty string means that they have none. */
  readonly ellipses?: ByKey<'…' | '...' | ''>;
  /** Pairs of quotation marks, each with the texts that use it. Without a list, any text may use it. */
  readonly quotes: Readonly<Record<string, Keys | undefined>>;
  /** Texts that contain a non-breaking space. */
  readonly nonBreakingSpaces?: Keys | 'anywhere';
  /** The mark that ends a sentence where English has a full stop, followed by the texts that are exceptions. */
  readonly fullStop?: readonly [mark: string, ...otherwise: Keys];
  /** Patterns that may occur only in the texts listed after them. */
  readonly restrictedPatterns?: readonly (readonly [RegExp, ...Keys])[];
  /** Patterns that certain texts have to match. */
  readonly requiredPatterns?: ByKey<RegExp>;
  /** Texts that are a single paragraph, even if the English ones have several. */
  readonly singleParagraphs?: Keys;
  /** Numbered steps without a space after the number. */
  readonly stepsWithoutSpace?: Keys;
  /** Whether settings paths have another format than "Settings > Apps". */
  readonly hasOwnPathFormat?: true;
  /** Texts that translate the name of the vitality score. */
  readonly translatedScoreNames?: Keys;
}

const keys = Object.keys(en) as TranslationKey[];
/**
 * Turns ['a', 'b'] and '24' into { a: '24', b: '24' }. A RegExp is shared, not copied. That works
 * because the patterns passed here have no g or y flag and so keep no position between tests.
 */
const assignToAll = <T>(selectedKeys: Keys, value: T): ByKey<T> =>
  Object.fromEntries(selectedKeys.map((key) => [key, value]));
/**
 * Excluding a key that isn't in the list has no effect and gives no error, so a key that drops out
 * of `quotedTexts` can stay behind in a call unnoticed.
 */
const exclude = (selectedKeys: Keys, ...excludedKeys: Keys) =>
  selectedKeys.filter((key) => !excludedKeys.includes(key));

/**
 * Only the straight quotation mark counts, not curly ones. Languages that quote in further texts
 * append those, e.g. 'disturbModeTip' in French.
 */
const quotedTexts = keys.filter((key) => en[key].includes('"'));
/**
 * Accepts both spellings, three dots and the single character, so that zh-HK can require '…'
 * whichever of them English has.
 */
const textsWithEllipsis = keys.filter((key) => /\.\.\.|…/.test(en[key]));
/**
 * Matches a single digit at the very start: "1. Open" counts, but "10. Open" doesn't, nor does a
 * number on a later line, because the pattern has no m flag.
 */
const numberedSteps = keys.filter((key) => /^\d\. /.test(en[key]));
/**
 * The name is matched literally. If the English spelling changes, this list becomes empty without
 * an error, and with it the `translatedScoreNames` of both Chinese entries.
 */
const textsWithScoreName = keys.filter((key) => en[key].includes('Ridizo Rurad'));
/**
 * zh-CN, ko and ja spread these values into `numbers`, without leading zeros. Polish uses just the
 * keys, to require a lower-case first letter, so a key added here affects that rule too.
 */
const monthNumbers: ByKey<string> = {
  jan: '1',
  feb: '2',
  mar: '3',
  apr: '4',
  may: '5',
  jun: '6',
  july: '7',
  aug: '8',
  sep: '9',
  oct: '10',
  nov: '11',
  dec: '12',
};
/**
 * The expected number depends on the language: '24' in Japanese, Indonesian and Thai, but an empty
 * string in Korean or Czech, for example. Italian and German list just two of these texts
 * themselves.
 */
const allDayTexts: Keys = [
  'allday_blood_oxygen',
  'turn_on_blood_oxygen',
  'turn_on_failed',
  'allday_heart_rate',
  'turn_on_heart_rate',
  'turn_on_contiunous_monitoring',
];
const oneMinuteTexts: Keys = [
  'static_heart_rate_low_detail',
  'static_heart_rate_high_detail',
  'sport_heart_rate_high_detail',
];
/**
 * Used for Korean only. The particle after an inserted word depends on whether the word ends in a
 * consonant, so the pattern demands both forms (은/는). 'needs_phone_permission' is left out because
 * its pattern has another particle, 이/가.
 */
const permissionTexts: Keys = [
  'needs_location_permission',
  'needs_location_bg_permission',
  'needs_nearby_location_permission',
  'needs_contacts_permission',
  'needs_SMS_permission',
  'needs_call_logs_permission',
  'needs_camera_permission',
  'gps_ios_always_open',
  'needs_nearby_permission',
  'needs_noti_permission',
  'permission_photo',
];

/**
 * Creates a pattern for Chinese characters of the other script (simplified or traditional), i.e. those that an encoding
 * for one script lacks.
 */
function createForeignHanPattern(encoding: 'gbk' | 'big5', firstRow: number, lastRow: number): RegExp {
  // Without the `fatal` option, byte pairs that have no character give U+FFFD instead of an
  // exception. The loops rely on that, since they also try unassigned pairs.
  const decoder = new TextDecoder(encoding);
  let knownCharacters = '';
  // The row is the first byte of a character and the cell the second. Both ends are included, so
  // 0xb0 to 0xf7 makes 72 rows.
  for (let row = firstRow; row <= lastRow; row++) {
    for (let cell = 0x40; cell <= 0xfe; cell++) {
      // GBK contains traditional characters too, so the pattern for zh-CN would miss many of them
      // if all cells counted. Cells above 0xa0 in the given rows leave just the GB 2312 part, 94
      // cells per row.
      if (encoding === 'big5' || cell > 0xa0) knownCharacters += decoder.decode(Uint8Array.of(row, cell));
    }
  }
  // Everything but Han characters is dropped first, because a stray ] or \ would break the
  // character class. The lookahead then refuses the known characters: 们 is in GB 2312 and passes
  // for zh-CN, whereas 們 isn't and matches. Characters that both scripts share don't match. \p
  // needs the u flag.
  return new RegExp(`(?![${knownCharacters.replace(/\P{Script=Han}/gu, '')}])\\p{Script=Han}`, 'u');
}

/**
 * Finds "50%" but not "50 %". A placeholder right after a digit, as in "5%{s}", matches too;
 * French has a pattern of its own that exempts "%{".
 */
const missingSpaceBeforePercent = /\d%/;
/**
 * Finds "≥90" but not "≥ 90". Other signs, such as > or ≤, aren't covered.
 */
const missingSpaceAfterSign = /[≥<]\d/;
/**
 * Finds "60-100", whereas "60–100" with an en dash passes. Slovak has its own pattern, which
 * refuses the en dash as well.
 */
const hyphenInRange = /\d-\d/;

/**
 * `quotes` is the only rule that each entry must have. A restricted pattern without texts after it
 * is forbidden everywhere: zh-HK bans 你 altogether, while zh-CN lists five texts that may contain
 * it. Lookarounds exempt ordinary cases: in zh-CN, /:(?!\d\d)/ finds "a: b" but not "08:30", and
 * the Hindi pattern finds a full stop after a word but neither "1.5" nor "...".
 */
export const languages: Readonly<Record<string, LanguageRules>> = {
  'zh-CN': {
    numbers: {
      ...assignToAll(allDayTexts, ''),
      ...monthNumbers,
      last_7_days: '',
      quick_reply_exceed_hint: '10',
      score_content_one: '75 100 150 300',
    },
    quotes: { '“”': undefined },
    restrictedPatterns: [
      [createForeignHanPattern('gbk', 0xb0, 0xf7)],
      [/:(?!\d\d)/, 'oxygenDescription'],
      [/你/, 'sendingEmail', 'dial_like', 'deviceToAdd', 'workoutDetect_detail', 'no_network'],
    ],
    // The world clock shows the first two characters of this text.
    requiredPatterns: { today: /^今日/ },
    singleParagraphs: ['score_content_two'],
    translatedScoreNames: textsWithScoreName,
  },
  'zh-HK': {
    numbers: {
      ...assignToAll(allDayTexts, ''),
      last_7_days: '',
      five_alarm_clocks: '5',
      quick_reply_exceed_hint: '10',
      score_content_one: '75 100 150 300',
    },
    ellipses: assignToAll(textsWithEllipsis, '…'),
    quotes: { '「」': undefined },
    restrictedPatterns: [
      [createForeignHanPattern('big5', 0xa4, 0xf9)],
      [/你/],
      [/\p{Script=Han}[A-Za-z\d]|[A-Za-z\d]\p{Script=Han}/u],
    ],
    requiredPatterns: { today: /^今天$/ },
    singleParagraphs: ['score_content_two'],
    stepsWithoutSpace: numberedSteps.filter((key) => key.startsWith('ota')),
    hasOwnPathFormat: true,
    translatedScoreNames: textsWithScoreName,
  },
  ko: {
    numbers: {
      ...assignToAll(allDayTexts, ''),
      ...monthNumbers,
      quick_reply_exceed_hint: '10',
      task_count_tips: '20',
      one: '1',
      two: '2',
      three: '3',
    },
    quotes: {
      '“”': [
        'turnonCallRemind',
        'protocol_dialog_content_2',
        'protocol_agree_prefix',
        'brightScreenOpen',
        'openBrightError',
        'needs_location_bg_permission',
      ],
      '""': exclude(
        quotedTexts,
        'turnonCallRemind',
        'protocol_dialog_content_2',
        'protocol_agree_prefix',
        'brightScreenOpen',
        'openBrightError',
        'needs_location_bg_permission',
      ),
    },
    fullStop: ['.', 'user_request_too_many_time', 'permission_photo'],
    requiredPatterns: {
      ...assignToAll(permissionTexts, /^%\{s\}은\/는 /),
      needs_phone_permission: /^%\{s\}이\/가 /,
      feedback_information: /%\{s1\}와\/과 /,
      KmExerciseNote: /을\(를\)/,
    },
  },
  ja: {
    numbers: {
      ...assignToAll(allDayTexts, '24'),
      ...monthNumbers,
      suggestedRules: '9 10',
      five_alarm_clocks: '5',
      quick_reply_exceed_hint: '10',
      task_count_tips: '20',
      one_time: '1',
      passwordTips: '1 8',
      allday_heart_rate_detail: '1 24',
    },
    ellipses: { connecting: '…' },
    quotes: { '「」': undefined },
    fullStop: ['。', 'suggestTip1', 'suggestTip2', 'suggestTip3', 'feedback_input_ok'],
    restrictedPatterns: [[/,/]],
    stepsWithoutSpace: numberedSteps,
    hasOwnPathFormat: true,
  },
  it: {
    numbers: { allday_blood_oxygen: '24', allday_heart_rate: '24' },
    capitals: { additional: ['Proportion'], exceptions: ['country6', 'country67'] },
    quotes: { '""': quotedTexts },
    fullStop: ['.', 'permission_photo'],
    restrictedPatterns: [[/[&’]/]],
  },
  id: {
    numbers: assignToAll(allDayTexts, '24'),
    capitals: {
      additional: ['Proportion'],
      exceptions: ['common_problem', 'country1', 'country6', 'country67'],
    },
    ellipses: { connecting: '…' },
    quotes: { '""': quotedTexts },
    fullStop: ['.', 'permission_photo'],
    restrictedPatterns: [[/['’]/], [/\banda\b/]],
  },
  hi: {
    ellipses: { connecting: '' },
    quotes: {
      '“”': ['gps_tips', 'managerTip'],
      '""': exclude(quotedTexts, 'gps_tips', 'managerTip', 'protocol_agree_prefix'),
    },
    restrictedPatterns: [[/(?<![\d.])\.(?!\.)/, 'faq_discribe', 'update_failed_battery', 'country67']],
  },
  fr: {
    numbers: { score_content_three: '7' },
    capitals: {
      additional: ['Proportion', 'unit_kilocalorie'],
      exceptions: ['country1', 'country6', 'country67'],
    },
    quotes: { '«»': [...quotedTexts, 'disturbModeTip', 'openDisturbError'] },
    nonBreakingSpaces: 'anywhere',
    restrictedPatterns: [[/!/], [/\S[?;]|\S:(?!\d)|[^\s]%(?!\{)/], [/«\S|\S»/]],
  },
  es: {
    capitals: {
      additional: ['Proportion'],
      exceptions: ['firstTime_page_height', 'imagePiker_permissionOk', 'soso', 'country67'],
    },
    ellipses: { restore_factory: '...', updating: '...' },
    quotes: {
      '""': ['gps_tips', 'ios_backGround_desc', 'ios_backGround_close_des'],
      '«»': exclude(
        quotedTexts,
        'gps_tips',
        'ios_backGround_desc',
        'ios_backGround_close_des',
        'turnonCallRemind',
        'protocol_dialog_content_2',
        'protocol_agree_prefix',
      ),
    },
    restrictedPatterns: [
      [/!/],
      [missingSpaceBeforePercent],
      [/^[^¿]*\?/, 'dial_delete_hint', 'quick_reply_delete_title'],
    ],
  },
  de: {
    numbers: { turn_on_blood_oxygen: '', turn_on_heart_rate: '', score_content_three: '7' },
    capitals: { additional: ['Proportion'], exceptions: ['country67'] },
    ellipses: { dia_please_wait: '…' },
    quotes: {
      '„“': [...exclude(quotedTexts, 'turnonCallRemind'), 'resetTips', 'disturbModeTip', 'openDisturbError'],
    },
    restrictedPatterns: [
      [/['’]/],
      [missingSpaceBeforePercent],
      [missingSpaceAfterSign],
      [hyphenInRange],
      [/\b(du|dich|dir|dein\w*)\b/i],
    ],
  },
  ar: {
    numbers: assignToAll(oneMinuteTexts, ''),
    ellipses: { registering: '…', connecting: '…', please_wait: '…', data_loading: '', dia_please_wait: '' },
    quotes: { '""': ['needs_location_bg_permission', 'gps_ios_always_open'], '«»': undefined },
    restrictedPatterns: [[/[,?;!]/], [/\u0640/, 'feedback_information']],
    requiredPatterns: assignToAll(['turnonCallRemind', 'disturbModeTip', 'brightScreenOpen'], /^[^؟]+$/),
  },
  cs: {
    numbers: assignToAll(allDayTexts, ''),
    capitals: { additional: ['Proportion'], exceptions: ['common_problem', 'country67'] },
    quotes: { '„“': quotedTexts },
    restrictedPatterns: [[/[&'’]/], [missingSpaceBeforePercent], [missingSpaceAfterSign], [hyphenInRange]],
  },
  bg: {
    numbers: { quick_reply_exceed_hint: '10', task_count_tips: '20' },
    capitals: {
      additional: ['Proportion', 'train_Low', 'insufficient'],
      exceptions: ['rapid_eye_movements', 'country67'],
    },
    quotes: { '„“': [...quotedTexts, 'resetTips', 'disturbModeTip', 'go_set_desc', 'openDisturbError'] },
    nonBreakingSpaces: ['suggestedRules'],
    restrictedPatterns: [[/[ыэё]/i], [hyphenInRange]],
  },
  pl: {
    numbers: {
      ...assignToAll(allDayTexts, ''),
      allday_blood_oxygen_detail: '',
      allday_heart_rate_detail: '',
    },
    capitals: {
      additional: ['Proportion'],
      exceptions: ['common_problem', 'country1', 'country6', 'country67'],
    },
    ellipses: { connecting: '…' },
    quotes: { '„”': quotedTexts },
    requiredPatterns: assignToAll(Object.keys(monthNumbers) as TranslationKey[], /^\p{Ll}/u),
  },
  ro: {
    capitals: { additional: ['Proportion'], exceptions: ['common_problem', 'country1', 'country67'] },
    ellipses: { connecting: '…' },
    quotes: { '„”': quotedTexts },
    restrictedPatterns: [[/[şţ]/i], [/&/]],
  },
  ru: {
    numbers: { ...assignToAll(allDayTexts, ''), allday_blood_oxygen_detail: '' },
    capitals: { additional: ['level'], exceptions: ['rapid_eye_movements', 'country67'] },
    quotes: { '""': [...quotedTexts, 'disturbModeTip', 'openDisturbError'] },
  },
  pt: {
    capitals: {},
    quotes: { '""': quotedTexts },
    restrictedPatterns: [[/[&'’]/], [/\b(celular|tela|senha)\b/i]],
  },
  he: {
    numbers: { ...assignToAll(oneMinuteTexts, ''), five_alarm_clocks: '5' },
    ellipses: { connecting: '…' },
    // Any text may use it, because it's also part of Hebrew abbreviations.
    quotes: { '"': undefined },
    restrictedPatterns: [[/[\u0591-\u05c7\u05f3\u05f4]/]],
    translatedScoreNames: ['vital_index', 'score_title_one', 'about_vitality_score'],
  },
  sk: {
    numbers: assignToAll(allDayTexts, ''),
    capitals: { exceptions: ['country1', 'country67'] },
    quotes: { '„“': ['gps_ios_always_open'] },
    nonBreakingSpaces: [
      'privacyStatement',
      'permission_photo',
      'service_suggestion',
      'product_suggestion',
      'faq_discribe',
      'last_7_days',
      'vitality_score_7_day',
    ],
    restrictedPatterns: [
      [/&/, 'athletics'],
      [missingSpaceBeforePercent],
      [missingSpaceAfterSign],
      [/\d[-–]\d/],
    ],
  },
  th: {
    numbers: assignToAll(allDayTexts, '24'),
    quotes: { '""': quotedTexts },
    restrictedPatterns: [[/[,?!'’]/], [/[\u0e00-\u0e7f][A-Za-z\d]|[A-Za-z\d][\u0e00-\u0e7f]/]],
  },
  fil: {
    capitals: { additional: ['dial_download_failed'] },
    ellipses: { connecting: '…' },
    quotes: { '""': quotedTexts },
    fullStop: ['.'],
    restrictedPatterns: [[/['’]/]],
  },
};
