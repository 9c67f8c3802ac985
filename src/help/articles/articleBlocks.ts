import { DomUtils, parseDocument } from 'htmlparser2';

type ChildNode = ReturnType<typeof parseDocument>['children'][number];
type Element = Extract<ChildNode, { attribs: unknown }>;

/** A stretch of text that looks the same throughout. */
export interface TextRun {
  text: string;
  isBold?: boolean;
  isItalic?: boolean;
  /** Where a tap leads. */
  href?: string;
}

/** A line of its own in an article. */
export interface ArticleBlock {
  kind: 'paragraph' | 'heading' | 'item' | 'plain';
  runs: TextRun[];
}

/** What stands in an article and is no text for its reader. */
const SILENT = new Set([
  'script',
  'style',
  'noscript',
  'template',
  'iframe',
  'object',
  'form',
  'svg',
  'math',
]);
const KINDS: Readonly<Record<string, ArticleBlock['kind']>> = {
  p: 'paragraph',
  li: 'item',
  ...Object.fromEntries(['h1', 'h2', 'h3', 'h4', 'h5', 'h6'].map((name) => [name, 'heading'])),
};
const PLAIN_BLOCKS = new Set(['div', 'section', 'article', 'ul', 'ol', 'table', 'tr', 'blockquote', 'pre']);
const SAFE_LINK = /^(https?:\/\/|mailto:)/i;

type Look = Omit<TextRun, 'text'>;

function lookIn({ name, attribs }: Element, look: Look): Look {
  if (name === 'b' || name === 'strong') return { ...look, isBold: true };
  if (name === 'i' || name === 'em') return { ...look, isItalic: true };
  const href = name === 'a' ? attribs.href?.trim() : undefined;
  return href && SAFE_LINK.test(href) ? { ...look, href } : look;
}

/**
 * Reads the texts of an article, which is HTML from outside, so that the app can draw them itself: nothing of it
 * runs or loads, and links lead to web and mail addresses only.
 */
export function articleBlocks(html: string): ArticleBlock[] {
  const blocks: ArticleBlock[] = [{ kind: 'plain', runs: [] }];
  const begin = (kind: ArticleBlock['kind']) => blocks.push({ kind, runs: [] });

  const read = (nodes: readonly ChildNode[], look: Look): void => {
    for (const node of nodes) {
      if (DomUtils.isText(node)) {
        const runs = blocks.at(-1)?.runs ?? [];
        const text = node.data.replace(/\s+/g, ' ');
        const shown = runs.length === 0 ? text.trimStart() : text;
        if (shown) runs.push({ text: shown, ...look });
      } else if (DomUtils.isTag(node) && !SILENT.has(node.name)) {
        const kind = KINDS[node.name] ?? (PLAIN_BLOCKS.has(node.name) ? 'plain' : undefined);
        if (node.name === 'br') begin(blocks.at(-1)?.kind ?? 'plain');
        if (kind) begin(kind);
        read(node.children, lookIn(node, look));
        if (kind) begin('plain');
      }
    }
  };
  read(parseDocument(html).children, {});
  return blocks.filter(({ runs }) => runs.some(({ text }) => text.trim()));
}
