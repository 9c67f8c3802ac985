import { en } from '../en';
import type { TranslationKey } from '../registers';

type Keys = readonly TranslationKey[];
type ByKey<T> = Readonly<Partial<Record<TranslationKey, T>>>;

/** How a language's texts differ from the English ones. */
export interface LanguageRules {
  /** The numbers of a text that writes them otherwise: "1 24"; "" when it spells them out. */
  readonly digits?: ByKey<string>;
  /** For a script with letter case: texts that stand in capitals, or don't, unlike the English ones. */
  readonly capitals?: { readonly also?: Keys; readonly not?: Keys };
  /** The marks of a text under way that doesn't have the English text's "...". */
  readonly dots?: ByKey<'…' | '...' | ''>;
  /** The kinds of quotation marks, each with its texts; they may stand anywhere without a list. */
  readonly quotes: Readonly<Record<string, Keys | undefined>>;
  /** Texts with a space that doesn't break. */
  readonly hardSpaces?: Keys | 'anywhere';
  /** The last mark of sentences that end with a full stop in English, and the texts that do otherwise. */
  readonly fullStop?: readonly [mark: string, ...otherwise: Keys];
  /** What stands nowhere but in the texts named after it. */
  readonly only?: readonly (readonly [RegExp, ...Keys])[];
  readonly texts?: ByKey<RegExp>;
  /** Texts in one paragraph, whatever the English ones have. */
  readonly oneParagraph?: Keys;
  /** Steps with no blank between the number and the text. */
  readonly closeSteps?: Keys;
  /** Doesn't write settings paths as "Settings > Apps". */
  readonly ownPaths?: true;
  /** Texts that name the score by a word of the language. */
  readonly ownScoreName?: Keys;
}

const keys = Object.keys(en) as TranslationKey[];
const each = <T>(some: Keys, value: T): ByKey<T> => Object.fromEntries(some.map((key) => [key, value]));
const without = (some: Keys, ...left: Keys) => some.filter((key) => !left.includes(key));

const quoted = keys.filter((key) => en[key].includes('"'));
const underWay = keys.filter((key) => /\.\.\.|…/.test(en[key]));
const steps = keys.filter((key) => /^\d\. /.test(en[key]));
const scored = keys.filter((key) => en[key].includes('Ridizo Rurad'));
const months: ByKey<string> = {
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
const allDay: Keys = [
  'allday_blood_oxygen',
  'turn_on_blood_oxygen',
  'turn_on_failed',
  'allday_heart_rate',
  'turn_on_heart_rate',
  'turn_on_contiunous_monitoring',
];
const oneMinute: Keys = [
  'static_heart_rate_low_detail',
  'static_heart_rate_high_detail',
  'sport_heart_rate_high_detail',
];
const appNeeds: Keys = [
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

/** Chinese characters of the other script: those that an encoding made for one script lacks. */
function hanBeyond(encoding: 'gbk' | 'big5', firstRow: number, lastRow: number): RegExp {
  const decoder = new TextDecoder(encoding);
  let known = '';
  for (let row = firstRow; row <= lastRow; row++) {
    for (let cell = 0x40; cell <= 0xfe; cell++) {
      if (encoding === 'big5' || cell > 0xa0) known += decoder.decode(Uint8Array.of(row, cell));
    }
  }
  return new RegExp(`(?![${known.replace(/\P{Script=Han}/gu, '')}])\\p{Script=Han}`, 'u');
}

const noBlankBeforePercent = /\d%/;
const noBlankAfterSign = /[≥<]\d/;
const hyphenInRange = /\d-\d/;

export const languages: Readonly<Record<string, LanguageRules>> = {
  'zh-CN': {
    digits: {
      ...each(allDay, ''),
      ...months,
      last_7_days: '',
      quick_reply_exceed_hint: '10',
      score_content_one: '75 100 150 300',
    },
    quotes: { '“”': undefined },
    only: [
      [hanBeyond('gbk', 0xb0, 0xf7)],
      [/:(?!\d\d)/, 'oxygenDescription'],
      [/你/, 'sendingEmail', 'dial_like', 'deviceToAdd', 'workoutDetect_detail', 'no_network'],
    ],
    // The world clock shows its first two characters.
    texts: { today: /^今日/ },
    oneParagraph: ['score_content_two'],
    ownScoreName: scored,
  },
  'zh-HK': {
    digits: {
      ...each(allDay, ''),
      last_7_days: '',
      five_alarm_clocks: '5',
      quick_reply_exceed_hint: '10',
      score_content_one: '75 100 150 300',
    },
    dots: each(underWay, '…'),
    quotes: { '「」': undefined },
    only: [[hanBeyond('big5', 0xa4, 0xf9)], [/你/], [/\p{Script=Han}[A-Za-z\d]|[A-Za-z\d]\p{Script=Han}/u]],
    texts: { today: /^今天$/ },
    oneParagraph: ['score_content_two'],
    closeSteps: steps.filter((key) => key.startsWith('ota')),
    ownPaths: true,
    ownScoreName: scored,
  },
  ko: {
    digits: {
      ...each(allDay, ''),
      ...months,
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
      '""': without(
        quoted,
        'turnonCallRemind',
        'protocol_dialog_content_2',
        'protocol_agree_prefix',
        'brightScreenOpen',
        'openBrightError',
        'needs_location_bg_permission',
      ),
    },
    fullStop: ['.', 'user_request_too_many_time', 'permission_photo', 'watch_on_call'],
    texts: {
      ...each(appNeeds, /^%\{s\}은\/는 /),
      needs_phone_permission: /^%\{s\}이\/가 /,
      feedback_information: /%\{s1\}와\/과 /,
      KmExerciseNote: /을\(를\)/,
    },
  },
  ja: {
    digits: {
      ...each(allDay, '24'),
      ...months,
      suggestedRules: '9 10',
      five_alarm_clocks: '5',
      quick_reply_exceed_hint: '10',
      task_count_tips: '20',
      one_time: '1',
      passwordTips: '1 8',
      allday_heart_rate_detail: '1 24',
    },
    dots: { connecting: '…' },
    quotes: { '「」': undefined },
    fullStop: ['。', 'suggestTip1', 'suggestTip2', 'suggestTip3', 'feedback_input_ok', 'watch_on_call'],
    only: [[/,/]],
    closeSteps: steps,
    ownPaths: true,
  },
  it: {
    digits: { allday_blood_oxygen: '24', allday_heart_rate: '24' },
    capitals: { also: ['Proportion'] },
    quotes: { '""': quoted },
    fullStop: ['.', 'permission_photo', 'end_the_movement'],
    only: [[/[&’]/]],
  },
  id: {
    digits: each(allDay, '24'),
    capitals: { also: ['Proportion'], not: ['common_problem', 'country1', 'country6', 'country67'] },
    dots: { connecting: '…' },
    quotes: { '""': quoted },
    fullStop: ['.', 'permission_photo'],
    only: [[/['’]/], [/\banda\b/]],
  },
  hi: {
    dots: { connecting: '' },
    quotes: {
      '“”': ['gps_tips', 'managerTip'],
      '""': without(quoted, 'gps_tips', 'managerTip', 'protocol_agree_prefix'),
    },
    only: [[/(?<![\d.])\.(?!\.)/, 'faq_discribe', 'update_failed_battery', 'country67']],
  },
  fr: {
    digits: { score_content_three: '7' },
    capitals: { also: ['Proportion', 'unit_kilocalorie'], not: ['country1', 'country6'] },
    quotes: { '«»': [...quoted, 'disturbModeTip', 'openDisturbError'] },
    hardSpaces: 'anywhere',
    only: [[/!/], [/\S[?;]|\S:(?!\d)|[^\s]%(?!\{)/], [/«\S|\S»/]],
  },
  es: {
    capitals: {
      also: ['Proportion'],
      not: ['firstTime_page_height', 'imagePiker_permissionOk', 'soso', 'country67'],
    },
    dots: { restore_factory: '...', updating: '...' },
    quotes: {
      '""': ['gps_tips', 'ios_backGround_desc'],
      '«»': without(
        quoted,
        'gps_tips',
        'ios_backGround_desc',
        'turnonCallRemind',
        'protocol_dialog_content_2',
        'protocol_agree_prefix',
      ),
    },
    only: [[/!/], [noBlankBeforePercent], [/^[^¿]*\?/, 'dial_delete_hint', 'quick_reply_delete_title']],
  },
  de: {
    digits: { turn_on_blood_oxygen: '', turn_on_heart_rate: '', score_content_three: '7' },
    capitals: { also: ['Proportion'], not: ['country67'] },
    dots: { dia_please_wait: '…' },
    quotes: {
      '„“': [...without(quoted, 'turnonCallRemind'), 'resetTips', 'disturbModeTip', 'openDisturbError'],
    },
    only: [
      [/['’]/],
      [noBlankBeforePercent],
      [noBlankAfterSign],
      [hyphenInRange],
      [/\b(du|dich|dir|dein\w*)\b/i],
    ],
  },
  ar: {
    digits: each(oneMinute, ''),
    dots: { registering: '…', connecting: '…', please_wait: '…', data_loading: '', dia_please_wait: '' },
    quotes: { '""': ['needs_location_bg_permission', 'gps_ios_always_open'], '«»': undefined },
    only: [[/[,?;!]/], [/\u0640/, 'feedback_information']],
    texts: each(['turnonCallRemind', 'disturbModeTip', 'brightScreenOpen'], /^[^؟]+$/),
  },
  cs: {
    digits: each(allDay, ''),
    capitals: { also: ['Proportion'], not: ['common_problem', 'country67'] },
    quotes: { '„“': quoted },
    only: [[/[&'’]/], [noBlankBeforePercent], [noBlankAfterSign], [hyphenInRange]],
  },
  bg: {
    digits: { quick_reply_exceed_hint: '10', task_count_tips: '20' },
    capitals: {
      also: ['Proportion', 'train_Low', 'insufficient'],
      not: ['rapid_eye_movements', 'country67'],
    },
    quotes: { '„“': [...quoted, 'resetTips', 'disturbModeTip', 'go_set_desc', 'openDisturbError'] },
    hardSpaces: ['suggestedRules'],
    only: [[/[ыэё]/i], [hyphenInRange]],
  },
  pl: {
    digits: { ...each(allDay, ''), allday_blood_oxygen_detail: '', allday_heart_rate_detail: '' },
    capitals: { also: ['Proportion'], not: ['common_problem', 'country1', 'country6', 'country67'] },
    dots: { connecting: '…' },
    quotes: { '„”': quoted },
    texts: each(Object.keys(months) as TranslationKey[], /^\p{Ll}/u),
  },
  ro: {
    capitals: { also: ['Proportion'], not: ['common_problem', 'country1', 'country67'] },
    dots: { connecting: '…' },
    quotes: { '„”': quoted },
    only: [[/[şţ]/i], [/&/]],
  },
  ru: {
    digits: { ...each(allDay, ''), allday_blood_oxygen_detail: '' },
    capitals: { also: ['level'], not: ['rapid_eye_movements', 'country67'] },
    quotes: { '""': [...quoted, 'disturbModeTip', 'openDisturbError'] },
  },
  pt: {
    capitals: {},
    quotes: { '""': quoted },
    only: [[/[&'’]/], [/\b(celular|tela|senha)\b/i]],
  },
  he: {
    digits: { ...each(oneMinute, ''), five_alarm_clocks: '5' },
    dots: { connecting: '…' },
    // The same mark stands inside Hebrew abbreviations.
    quotes: { '"': undefined },
    only: [[/[\u0591-\u05c7\u05f3\u05f4]/]],
    texts: { country1: /^U\.A\.E$/, pm: /^%\{s\} PM$/ },
    ownScoreName: ['vital_index', 'score_title_one', 'about_vitality_score'],
  },
  sk: {
    digits: each(allDay, ''),
    capitals: { not: ['country1', 'country67'] },
    quotes: { '„“': ['gps_ios_always_open'] },
    hardSpaces: [
      'privacyStatement',
      'permission_photo',
      'service_suggestion',
      'product_suggestion',
      'faq_discribe',
      'last_7_days',
      'vitality_score_7_day',
    ],
    only: [[/&/, 'athletics'], [noBlankBeforePercent], [noBlankAfterSign], [/\d[-–]\d/]],
  },
  th: {
    digits: each(allDay, '24'),
    quotes: { '""': quoted },
    only: [[/[,?!'’]/], [/[\u0e00-\u0e7f][A-Za-z\d]|[A-Za-z\d][\u0e00-\u0e7f]/]],
  },
  fil: {
    capitals: { also: ['dial_download_failed'] },
    dots: { connecting: '…' },
    quotes: { '""': quoted },
    fullStop: ['.'],
    only: [[/['’]/]],
  },
};
