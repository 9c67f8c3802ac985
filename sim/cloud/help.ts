/**
 * Holds the content of the simulated helpdesk: the sections with their articles, and the topics
 * for feedback. All of it is constant. Simple articles are made from paragraphs by
 * `createArticle`, while those with lists, tables, images or scripts have their HTML written out,
 * so that the app meets both kinds.
 */
export interface Article {
  id: number;
  title: string;
  /** HTML. Images are given by their file names. */
  body: string;
}

/**
 * A section is the same for both watch models except for its ID, so its articles are written only
 * once.
 */
export interface HelpSection {
  /** The section's ID for each watch model. The helpdesk sends some IDs as strings. */
  ids: readonly (number | string)[];
  /**
   * The name doesn't depend on the watch model, unlike the ID.
   */
  name: string;
  /**
   * May be empty, as in the section about the warranty.
   */
  articles: readonly Article[];
}

/**
 * These IDs need more than 32 bits, but they are far below 2^53, so a number holds them exactly.
 * The same is true of the section IDs that are numbers.
 */
export const HELP_CATEGORY_IDS: readonly number[] = [16933998127761, 26042076152209];

/**
 * Puts each paragraph into a `<p>` element and joins them without anything between. The text is
 * inserted as it is, so a "<" or "&" that should be visible has to be written as an HTML entity.
 * Without paragraphs, the body is empty.
 */
function createArticle(id: number, title: string, ...paragraphs: string[]): Article {
  return { id, title, body: paragraphs.map((paragraph) => `<p>${paragraph}</p>`).join('') };
}

/** The helpdesk team adds and sorts sections as they like. The app shows three of these. */
export const HELP_SECTIONS: readonly HelpSection[] = [
  {
    ids: ['18394448938513', 26042123585681],
    name: 'How to',
    articles: [
      {
        id: 301,
        title: 'How do I reset the watch?',
        body: `<p>Records that were not synchronised are lost.</p>
          <ol><li>Open the <b>Device</b> tab.</li><li><p>Choose Reset.</p><p>It stands at the end.</p></li></ol>
          <p><img src="watch-2195045234-01.png" alt="The watch shows its face" width="128"></p>
          <ol start="3"><li>Confirm.</li></ol>
          <table><tr><th>Goes</th><th>Stays</th></tr><tr><td>Alarms</td><td>Records in the app</td></tr>
          <tr><td>Watch faces that you have added</td><td>The battery's charge</td></tr></table>
          <p>See <a href="https://qivwatch.example/reset">what else it changes</a>.</p>`,
      },
      createArticle(
        302,
        'How do I measure my blood oxygen?',
        'Sit still, lay your arm on a table and start the measurement on the watch.',
      ),
    ],
  },
  {
    ids: [18394470000001, 26042130000001],
    name: 'Accessories',
    articles: [createArticle(401, 'Which straps fit?', 'Every strap with quick-release pins of 22 mm.')],
  },
  {
    ids: [18394469040145, '26042104947601'],
    name: 'Troubleshooting',
    articles: [
      createArticle(
        201,
        'The watch does not connect',
        'Switch Bluetooth off and on again, and keep the watch within a metre of the phone.',
        'If that does not help, remove the watch from the Bluetooth list of the phone and add it again in the app.',
      ),
      createArticle(
        202,
        'Notifications do not arrive',
        'Check that the app may read notifications, and that the phone does not stop it in the background.',
      ),
      {
        id: 203,
        title: 'The battery is soon empty',
        // Articles may contain any pasted HTML. The app has to show this one without running its scripts.
        body: `<h3>What takes most</h3><ul><li>A display that is always on</li><li>Satellites</li></ul>
          <p>Measure stress <b>by hand</b>, and <a href="https://qivwatch.example/battery">read more</a>.</p>
          <script>document.title = 'run by an article'</script>
          <p><img src="data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=" onload="document.title = 'run by an article'">
          <a href="javascript:document.title = 'run by an article'">Calibrate the battery</a></p>`,
      },
    ],
  },
  {
    ids: ['18394403876881', 26042106068753],
    name: 'Features',
    articles: [
      createArticle(
        101,
        'What does the watch measure?',
        'Steps, heart rate, blood oxygen, stress and sleep. Switch each measurement on or off under Health monitoring.',
      ),
      createArticle(
        102,
        'How do I change the watch face?',
        'Open the Device tab and choose All faces. Pick one and send it to the watch. Keep the watch close to the phone meanwhile.',
      ),
    ],
  },
  { ids: [18394470000002, 26042130000002], name: 'Warranty', articles: [] },
];

/**
 * A topic consists of a category, which is its title, and a description, which is its content.
 * Both have a counterpart among the tags.
 */
export interface Issue {
  title: string;
  content: string;
  /**
   * Belongs to the category: both topics of "Connection" have 900001. Keep it equal for topics
   * with the same title.
   */
  tag_id1: number;
  /**
   * Belongs to the single topic, so it differs even within a category: "connection_lost" and
   * "binding_failed" are both about the connection.
   */
  tag_value1: string;
}

/**
 * The parameters are named like the fields, underscores included, so that the short object
 * notation gives the right keys. Title and content are both strings, so swapping them would cause
 * no type error.
 */
const createIssue = (title: string, content: string, tag_id1: number, tag_value1: string): Issue => ({
  title,
  content,
  tag_id1,
  tag_value1,
});

/** The topics that users can choose for their feedback. Topics of the same category aren't next to each other. */
export const ISSUES: readonly Issue[] = [
  createIssue('Connection', 'The watch loses the connection', 900001, 'connection_lost'),
  createIssue('Health data', 'Steps are missing', 900002, 'steps_missing'),
  createIssue('Battery', 'The battery does not last', 900003, 'battery_life'),
  createIssue('Connection', 'The watch cannot be added', 900001, 'binding_failed'),
  createIssue('Health data', 'Sleep is not recorded', 900002, 'sleep_missing'),
];
