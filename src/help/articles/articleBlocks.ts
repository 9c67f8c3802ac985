import { DomUtils, parseDocument } from 'htmlparser2';
import { mayOpen } from '../../app/widgets/webAddresses';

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

/** A part of an article that begins on a line of its own. */
export type ArticleBlock =
  | { kind: 'paragraph' | 'heading' | 'plain'; runs: TextRun[] }
  /** `text` stands for a picture that can't be shown. One without a width has its own. */
  | { kind: 'picture'; url: string; text: string; width?: number }
  /** `mark` is the number of a step, or a dot. */
  | { kind: 'item'; mark: string; blocks: ArticleBlock[] }
  /** Of a table. */
  | { kind: 'row'; cells: ArticleBlock[][] };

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
const TEXT_KINDS: Readonly<Record<string, 'paragraph' | 'heading' | 'plain'>> = {
  p: 'paragraph',
  ...Object.fromEntries(['h1', 'h2', 'h3', 'h4', 'h5', 'h6'].map((name) => [name, 'heading'])),
  ...Object.fromEntries(
    ['div', 'section', 'article', 'ul', 'ol', 'dt', 'dd', 'table', 'caption', 'figure', 'figcaption']
      .concat(['blockquote', 'pre'])
      .map((name) => [name, 'plain']),
  ),
};
const SAFE_LINK = /^(https?:\/\/|mailto:)/i;

type Look = Omit<TextRun, 'text'>;

function lookIn({ name, attribs }: Element, look: Look): Look {
  if (name === 'b' || name === 'strong' || name === 'th') return { ...look, isBold: true };
  if (name === 'i' || name === 'em') return { ...look, isItalic: true };
  const href = name === 'a' ? attribs.href?.trim() : undefined;
  return href && SAFE_LINK.test(href) ? { ...look, href } : look;
}

const childrenNamed = (element: Element, ...names: string[]): Element[] =>
  element.children.filter(DomUtils.isTag).filter(({ name }) => names.includes(name));

function markOf(item: Element): string {
  const list = item.parent;
  if (!list || !DomUtils.isTag(list) || list.name !== 'ol') return '•';
  // Some lists go on where a picture has parted them.
  const first = Number(list.attribs.start) || 1;
  return `${first + childrenNamed(list, 'li').indexOf(item)}.`;
}

/**
 * Reads an article, which is HTML from outside, so that the app can draw it itself: nothing of it runs, links lead to
 * web and mail addresses only, and pictures come from where pages may come from.
 */
export function articleBlocks(html: string): ArticleBlock[] {
  return blocksOf(parseDocument(html).children, {});
}

function blocksOf(content: readonly ChildNode[], ownLook: Look): ArticleBlock[] {
  const blocks: ArticleBlock[] = [];
  let runs: TextRun[] = [];
  const begin = (kind: 'paragraph' | 'heading' | 'plain') => {
    runs = [];
    blocks.push({ kind, runs });
  };
  const add = (block: ArticleBlock) => {
    blocks.push(block);
    begin('plain');
  };

  const read = (nodes: readonly ChildNode[], look: Look): void => {
    for (const node of nodes) {
      if (DomUtils.isText(node)) {
        const text = node.data.replace(/\s+/g, ' ');
        const isAfterBlank = /\s$/.test(runs.at(-1)?.text ?? ' ');
        const shown = isAfterBlank ? text.trimStart() : text;
        if (shown) runs.push({ text: shown, ...look });
      } else if (DomUtils.isTag(node) && !SILENT.has(node.name)) readElement(node, lookIn(node, look));
    }
  };

  const readElement = (element: Element, look: Look): void => {
    const { name, children, attribs } = element;
    const kind = TEXT_KINDS[name];
    if (name === 'br') {
      if (runs.length > 0) runs.push({ text: '\n' });
    } else if (name === 'img') {
      const [url = '', text = ''] = [attribs.src?.trim(), attribs.alt?.trim()];
      const width = Number(attribs.width) || undefined;
      if (mayOpen(url)) add({ kind: 'picture', url, text, width });
      else if (text) runs.push({ text, ...look });
    } else if (name === 'li') {
      add({ kind: 'item', mark: markOf(element), blocks: blocksOf(children, look) });
    } else if (name === 'tr') {
      const cells = childrenNamed(element, 'td', 'th');
      add({ kind: 'row', cells: cells.map((cell) => blocksOf(cell.children, lookIn(cell, look))) });
    } else if (kind) {
      begin(kind);
      read(children, look);
      begin('plain');
    } else read(children, look);
  };

  begin('plain');
  read(content, ownLook);
  return blocks.map(withoutEnd).filter(hasContent);
}

/** Blanks and line breaks that nothing follows. */
function withoutEnd(block: ArticleBlock): ArticleBlock {
  if (!('runs' in block)) return block;
  const end = block.runs.findLastIndex(({ text }) => text.trim());
  return { ...block, runs: block.runs.slice(0, end + 1) };
}

function hasContent(block: ArticleBlock): boolean {
  if (block.kind === 'picture') return true;
  if (block.kind === 'item') return block.blocks.length > 0;
  if (block.kind === 'row') return block.cells.some(({ length }) => length > 0);
  return block.runs.length > 0;
}
