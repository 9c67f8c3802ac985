import { DomUtils, parseDocument } from 'htmlparser2';
import { isAllowedUrl } from '../../app/widgets/webUrls';

type ChildNode = ReturnType<typeof parseDocument>['children'][number];
type Element = Extract<ChildNode, { attribs: unknown }>;

/** A part of a text with the same style throughout. */
export interface TextRun {
  text: string;
  isBold?: boolean;
  isItalic?: boolean;
  /** URL that opens when the text is tapped. */
  href?: string;
}

/** A part of an article that starts on a new line. */
export type ArticleBlock =
  | { kind: 'paragraph' | 'heading' | 'plain'; runs: TextRun[] }
  /** An image. `altText` is shown if it can't be loaded. Without `width`, it has its original size. */
  | { kind: 'image'; url: string; altText: string; width?: number }
  /** A list item, which starts with its number or a bullet point. */
  | { kind: 'list item'; marker: string; blocks: ArticleBlock[] }
  /** A row of a table. */
  | { kind: 'table row'; cells: ArticleBlock[][] };

/** Elements without text for the reader. */
const IGNORED_ELEMENTS = new Set([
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
const BLOCK_KIND_BY_ELEMENT: Readonly<Record<string, 'paragraph' | 'heading' | 'plain'>> = {
  p: 'paragraph',
  ...Object.fromEntries(['h1', 'h2', 'h3', 'h4', 'h5', 'h6'].map((name) => [name, 'heading'])),
  ...Object.fromEntries(
    ['div', 'section', 'article', 'ul', 'ol', 'dt', 'dd', 'table', 'caption', 'figure', 'figcaption']
      .concat(['blockquote', 'pre'])
      .map((name) => [name, 'plain']),
  ),
};
const SAFE_LINK_PATTERN = /^(https?:\/\/|mailto:)/i;

type InlineStyle = Omit<TextRun, 'text'>;

function addElementStyle({ name, attribs }: Element, inlineStyle: InlineStyle): InlineStyle {
  if (name === 'b' || name === 'strong' || name === 'th') return { ...inlineStyle, isBold: true };
  if (name === 'i' || name === 'em') return { ...inlineStyle, isItalic: true };
  const href = name === 'a' ? attribs.href?.trim() : undefined;
  return href && SAFE_LINK_PATTERN.test(href) ? { ...inlineStyle, href } : inlineStyle;
}

const findChildren = (element: Element, ...names: string[]): Element[] =>
  element.children.filter(DomUtils.isTag).filter(({ name }) => names.includes(name));

function getListMarker(item: Element): string {
  const list = item.parent;
  if (!list || !DomUtils.isTag(list) || list.name !== 'ol') return '•';
  // A list can start with another number, because some lists continue after an image.
  const firstNumber = Number(list.attribs.start) || 1;
  return `${firstNumber + findChildren(list, 'li').indexOf(item)}.`;
}

/**
 * Parses an article, so that the app can show it without a browser. Articles are HTML from another server. Scripts are
 * ignored, links can only open web and mail addresses, and images can only be loaded from URLs that the app may open.
 */
export function parseArticle(html: string): ArticleBlock[] {
  return parseBlocks(parseDocument(html).children, {});
}

function parseBlocks(nodes: readonly ChildNode[], inlineStyle: InlineStyle): ArticleBlock[] {
  const builder = new BlockBuilder();
  builder.addNodes(nodes, inlineStyle);
  return builder.blocks.map(trimBlockEnd).filter(hasContent);
}

/** Converts HTML nodes to blocks. The last one is always a text block, to which the next text is added. */
class BlockBuilder {
  readonly blocks: ArticleBlock[] = [];
  /** The text of the last block. */
  private runs: TextRun[] = [];

  constructor() {
    this.startTextBlock('plain');
  }

  addNodes(nodes: readonly ChildNode[], inlineStyle: InlineStyle): void {
    for (const node of nodes) {
      if (DomUtils.isText(node)) this.addText(node.data, inlineStyle);
      else if (DomUtils.isTag(node) && !IGNORED_ELEMENTS.has(node.name))
        this.addElement(node, addElementStyle(node, inlineStyle));
    }
  }

  /** Adds a text. Several spaces or line breaks in a row become a single space, as in a browser. */
  private addText(data: string, inlineStyle: InlineStyle): void {
    const text = data.replace(/\s+/g, ' ');
    const isAfterSpace = /\s$/.test(this.runs.at(-1)?.text ?? ' ');
    const visibleText = isAfterSpace ? text.trimStart() : text;
    if (visibleText) this.runs.push({ text: visibleText, ...inlineStyle });
  }

  private addElement(element: Element, inlineStyle: InlineStyle): void {
    const { name, children, attribs } = element;
    const kind = BLOCK_KIND_BY_ELEMENT[name];
    if (name === 'br') {
      if (this.runs.length > 0) this.runs.push({ text: '\n' });
    } else if (name === 'img') {
      const [url = '', altText = ''] = [attribs.src?.trim(), attribs.alt?.trim()];
      const width = Number(attribs.width) || undefined;
      if (isAllowedUrl(url)) this.addBlock({ kind: 'image', url, altText, width });
      else if (altText) this.runs.push({ text: altText, ...inlineStyle });
    } else if (name === 'li') {
      this.addBlock({
        kind: 'list item',
        marker: getListMarker(element),
        blocks: parseBlocks(children, inlineStyle),
      });
    } else if (name === 'tr') {
      const cells = findChildren(element, 'td', 'th');
      this.addBlock({
        kind: 'table row',
        cells: cells.map((cell) => parseBlocks(cell.children, addElementStyle(cell, inlineStyle))),
      });
    } else if (kind) {
      this.startTextBlock(kind);
      this.addNodes(children, inlineStyle);
      this.startTextBlock('plain');
    } else this.addNodes(children, inlineStyle);
  }

  private addBlock(block: ArticleBlock): void {
    this.blocks.push(block);
    this.startTextBlock('plain');
  }

  private startTextBlock(kind: 'paragraph' | 'heading' | 'plain'): void {
    this.runs = [];
    this.blocks.push({ kind, runs: this.runs });
  }
}

/** Removes spaces and line breaks from the end of a block. */
function trimBlockEnd(block: ArticleBlock): ArticleBlock {
  if (!('runs' in block)) return block;
  const lastTextIndex = block.runs.findLastIndex(({ text }) => text.trim());
  return { ...block, runs: block.runs.slice(0, lastTextIndex + 1) };
}

function hasContent(block: ArticleBlock): boolean {
  if (block.kind === 'image') return true;
  if (block.kind === 'list item') return block.blocks.length > 0;
  if (block.kind === 'table row') return block.cells.some(({ length }) => length > 0);
  return block.runs.length > 0;
}
