export interface Article {
  id: number;
  title: string;
  body: string;
}

export interface HelpSection {
  /** One section for each watch model. */
  ids: readonly number[];
  name: string;
  articles: readonly Article[];
}

export const HELP_CATEGORIES: readonly number[] = [16933998127761, 26042076152209];

function article(id: number, title: string, ...paragraphs: string[]): Article {
  return { id, title, body: paragraphs.map((paragraph) => `<p>${paragraph}</p>`).join('') };
}

export const HELP_SECTIONS: readonly HelpSection[] = [
  {
    ids: [18394403876881, 26042106068753],
    name: 'Features',
    articles: [
      article(
        101,
        'What does the watch measure?',
        'Steps, heart rate, blood oxygen, stress and sleep. Switch each measurement on or off under Health monitoring.',
      ),
      article(
        102,
        'How do I change the watch face?',
        'Open the Device tab and choose All faces. Pick one and send it to the watch. Keep the watch close to the phone meanwhile.',
      ),
    ],
  },
  {
    ids: [18394469040145, 26042104947601],
    name: 'Troubleshooting',
    articles: [
      article(
        201,
        'The watch does not connect',
        'Switch Bluetooth off and on again, and keep the watch within a metre of the phone.',
        'If that does not help, remove the watch from the Bluetooth list of the phone and add it again in the app.',
      ),
      article(
        202,
        'Notifications do not arrive',
        'Check that the app may read notifications, and that the phone does not stop it in the background.',
      ),
    ],
  },
  {
    ids: [18394448938513, 26042123585681],
    name: 'How to',
    articles: [
      article(
        301,
        'How do I reset the watch?',
        'Open the Device tab, choose Reset and confirm. Records that were not synchronised are lost.',
      ),
      article(
        302,
        'How do I measure my blood oxygen?',
        'Sit still, lay your arm on a table and start the measurement on the watch.',
      ),
    ],
  },
];

export const ISSUES = [
  {
    title: 'Connection',
    content: 'The watch loses the connection',
    tag_id1: 900001,
    tag_value1: 'connection_lost',
  },
  {
    title: 'Connection',
    content: 'The watch cannot be added',
    tag_id1: 900001,
    tag_value1: 'binding_failed',
  },
  { title: 'Health data', content: 'Steps are missing', tag_id1: 900002, tag_value1: 'steps_missing' },
  { title: 'Health data', content: 'Sleep is not recorded', tag_id1: 900002, tag_value1: 'sleep_missing' },
  { title: 'Battery', content: 'The battery does not last', tag_id1: 900003, tag_value1: 'battery_life' },
] as const;
