/** For each sport: the key in the cloud and the translations, the code on the watch, and a Chinese name for lists. */
const SPORTS = {
  all: ['all', '39321', '全部运动'],
  outdoor_running: ['outdoor_running', 2, '户外跑步'],
  indoor_running: ['indoor_running', 3, '室内跑步'],
  outdoor_walking: ['outdoor_walking', 1, '户外步行'],
  indoor_walking: ['indoor_walking', 25, '室内步行'],
  outdoor_cycling: ['outdoor_cycling', 5, '户外骑行'],
  aerodyne_bike: ['aerodyne_bike', 114, '室内骑行'],
  jump_rope: ['jump_rope', 6, '跳绳'],
  mountaineering: ['mountaineering', 4, '登山'],
  hiking: ['hiking', 26, '徒步'],
  trail_running: ['trail_running', 27, '越野跑'],
  skiing: ['skiing', 34, '滑雪'],
  snowboard: ['snowboard', 62, '单板滑雪'],
  nordic_skiing: ['nordic_skiing', 110, '越野滑雪'],
  elliptical_machine: ['elliptical_machine', 24, '椭圆机'],
  rowing_machine: ['rowing_machine', 14, '划船机'],
  free_training: ['free_training', 16, '自由训练'],
  strength_training: ['strength_training', 19, '力量训练'],
  spinning_bike: ['spinning_bike', 13, '动感单车'],
  recumbent_machine: ['recumbent_machine', 115, '踏步机'],
  walking_machine: ['walking_machine', 38, '漫步机'],
  hiit: ['hiit', 92, 'HIIT'],
  aerobics: ['aerobics', 78, '健身操'],
  yoga: ['yoga', 15, '瑜伽'],
  pilates: ['pilates', 44, '普拉提'],
  cross_fit: ['cross_fit', 116, 'Cross fit'],
  functionala_training: ['functionala_training', 46, '功能性训练'],
  physical_training: ['physical_training', 47, '体能训练'],
  taekwondo: ['taekwondo', 37, '跆拳道'],
  boxing: ['boxing', 33, '拳击'],
  karate: ['karate', 41, '空手道'],
  fencing: ['fencing', 84, '击剑'],
  core_training: ['core_training', 75, '核心训练'],
  kendo: ['kendo', 117, '剑道'],
  horizontal_bar: ['horizontal_bar', 86, '单杠'],
  parallel_bars: ['parallel_bars', 87, '双杠'],
  cooling: ['cooling', 146, '整理放松'],
  cross_training: ['cross_training', 43, '交叉训练'],
  sit_ups: ['sit_ups', 17, '仰卧起坐'],
  fitness: ['fitness', 77, '健身游戏'],
  aerobic_sport: ['aerobic_sport', 148, '有氧运动'],
  rolling: ['rolling', 149, 'Rolling'],
  flexibility_sport: ['flexibility_sport', 49, '柔韧度训练'],
  gymnastics: ['gymnastics', 35, '体操'],
  athletics: ['athletics', 39, '田径'],
  push_ups: ['push_ups', 103, '俯卧撑'],
  battle_rope: ['battle_rope', 153, '战绳'],
  smith_machine: ['smith_machine', 154, '史密斯机'],
  pull_up: ['pull_up', 102, '引体向上'],
  zumba: ['zumba', 155, '尊巴'],
  plank: ['plank', 104, '平板支撑'],
  javelin: ['javelin', 158, '标枪'],
  long_jump: ['long_jump', 108, '跳远'],
  high_jump: ['high_jump', 106, '跳高'],
  trampoline: ['trampoline', 95, '蹦床'],
  dumbbell: ['dumbbell', 159, '哑铃'],
  belly_dance: ['belly_dance', 118, '肚皮舞'],
  jazz: ['jazz', 119, '爵士舞'],
  latin_dance: ['latin_dance', 51, '拉丁舞'],
  ballet: ['ballet', 54, '芭蕾舞'],
  street_dance: ['street_dance', 52, '街舞'],
  other_dance: ['other_dance', 120, '其他舞蹈'],
  roller_skating: ['roller_skating', 88, '轮滑'],
  martial_art: ['martial_art', 56, '武术'],
  tai_chi: ['tai_chi', 31, '太极'],
  hula_hoop: ['hula_hoop', 89, '呼啦圈'],
  frisbee: ['frisbee', 67, '飞盘'],
  dart: ['dart', 90, '飞镖'],
  toxophily: ['toxophily', 48, '射箭'],
  riding: ['riding', 29, '骑马'],
  fly_kite: ['fly_kite', 112, '放风筝'],
  swing: ['swing', 113, '荡秋千'],
  climb_stairs: ['climb_stairs', 21, '爬楼'],
  fishing: ['fishing', 66, '钓鱼'],
  bicycl: ['bicycl', 150, '手摇车'],
  mind_body_sport: ['mind_body_sport', 151, '身心运动'],
  wrestling: ['wrestling', 83, '摔跤'],
  kabaddi: ['kabaddi', 156, '卡巴迪'],
  kart: ['kart', 160, '卡丁车'],
  play_badminton: ['play_badminton', 9, '羽毛球'],
  play_pingpong: ['play_pingpong', 10, '乒乓球'],
  play_tennis: ['play_tennis', 12, '网球'],
  billiards: ['billiards', 124, '台球'],
  bowling: ['bowling', 59, '保龄球'],
  volleyball: ['volleyball', 73, '排球'],
  shuttlecock: ['shuttlecock', 32, '毽球'],
  handball: ['handball', 57, '手球'],
  baseball: ['baseball', 58, '棒球'],
  softball: ['softball', 85, '垒球'],
  play_cricket: ['play_cricket', 11, '板球'],
  rugby: ['rugby', 68, '橄榄球'],
  hockey_ball: ['hockey_ball', 30, '曲棍球'],
  squash: ['squash', 60, '壁球'],
  dodgeball: ['dodgeball', 129, '躲避球'],
  play_football: ['play_football', 7, '足球'],
  play_basketball: ['play_basketball', 8, '篮球'],
  aussie_football: ['aussie_football', 55, '澳式足球'],
  golf: ['golf', 69, '高尔夫'],
  pickleball: ['pickleball', 91, '匹克球'],
  stick_tennis: ['stick_tennis', 152, '长曲棍球'],
  shot: ['shot', 157, '铅球'],
  sailing_boat: ['sailing_boat', 130, '帆船'],
  surfing: ['surfing', 100, '冲浪'],
  motorboat: ['motorboat', 135, '摩托艇'],
  skate: ['skate', 76, '滑冰'],
  ice_hockey: ['ice_hockey', 36, '冰球'],
  curling: ['curling', 61, '冰壶'],
  snow_sports: ['snow_sports', 72, '雪上运动'],
  skateboard: ['skateboard', 96, '滑板'],
  rock_climbing: ['rock_climbing', 105, '攀岩'],
  hunt: ['hunt', 147, '打猎'],
  other: ['other', undefined, '其他'],
  free_fighting: ['kickboxing', 53, '自由搏击'],
  kick_boxing: ['tae_bo', 80, '跆搏'],
  beach_football: ['beach_soccer', 125, '沙滩足球'],
  beach_volleyball: ['beach_volleyball', 126, '沙滩排球'],
  goal_kick: ['gate_ball', 127, '门球'],
  teng_qiu: ['sepak_takraw', 128, '藤球'],
  sled: ['sleigh', 138, '雪橇'],
  parachuting: ['parachuting', 142, '跳伞'],
  cool_run: ['parkour', 98, '跑酷'],
  racing: ['racing_car', 143, '赛车'],
} as const satisfies Record<string, readonly [key: string, code: number | string | undefined, name: string]>;

/**
 * Thanks to `as const`, this type keeps the exact values of each row, such as 2 for the code of
 * `outdoor_running`, instead of just `number`. The types below are derived from it, so a new row
 * in the table extends them too.
 */
type SportTable = typeof SPORTS;
/**
 * The name of a row, which isn't interchangeable with the key in its first column. For example,
 * `free_fighting` has the key 'kickboxing', while `kick_boxing` has the key 'tae_bo'. Use
 * `SportTypeKey` to get from the name to the key.
 */
export type Sport = keyof SportTable;

/**
 * `Object.keys` is typed as returning plain strings, hence the cast. This constant must stay above
 * the exported tables, because `getColumn` reads it while the module is loading.
 */
const allSports = Object.keys(SPORTS) as Sport[];

/**
 * Turns one column of the table into an object by sport name. For example, index 1 gives `{
 * outdoor_running: 2, indoor_running: 3, … }`. The type parameter ties the result to the chosen
 * column, so that callers get the exact type of each value rather than a mix of all three columns.
 */
function getColumn<Index extends 0 | 1 | 2>(index: Index) {
  // `Object.fromEntries` loses the link between a name and its value, so the cast restores it. The
  // compiler doesn't check this, so the index used here and the one in the type must stay the
  // same.
  return Object.fromEntries(allSports.map((sport) => [sport, SPORTS[sport][index]])) as {
    readonly [Name in Sport]: SportTable[Name][Index];
  };
}

/** The key of each sport in the cloud and the translations. */
export const SportTypeKey = getColumn(0);
/** The code of each sport on the watch, and the sport of each code. */
export const SportTagType = addSportsByCode(getColumn(1));
/** The Chinese name of each sport. */
export const SportTypeCnName = getColumn(2);

/** Adds the opposite direction, from the watch's code to the sport. */
function addSportsByCode<Codes extends object>(
  codes: Codes,
): Codes & { readonly [code: number]: Sport | undefined } {
  // Two rows have no numeric code: `all` has a string and `other` has `undefined`. They keep their
  // entry by name but get none by code. Without the filter, 'undefined' would become a key that
  // leads to `other`.
  const numericEntries = Object.entries(codes).filter(([, code]) => typeof code === 'number');
  // For yoga, the result contains both `yoga: 15` and `15: 'yoga'`. The two directions can share
  // an object because no sport name is a number. A code leads to the name of the row, not to its
  // cloud key: 53 gives 'free_fighting'. An unknown code gives `undefined`, which callers must
  // handle. Codes must be unique, since a later row would replace an earlier one with the same
  // code. Anyone who lists the entries of the result gets both directions.
  return { ...codes, ...Object.fromEntries(numericEntries.map(([sport, code]) => [code, sport as Sport])) };
}

/**
 * All values that the key column can have, including 'all' and 'other'. It differs from `Sport`
 * where a row's name and key differ: 'tae_bo' belongs only to this type, and 'kick_boxing' only to
 * `Sport`.
 */
export type SportKey = (typeof SportTypeKey)[Sport];
