export interface TextProblem {
  /** The text of the page. It may differ from the translation in its case, and has values instead of placeholders. */
  text: string;
  /** A broken word is shown with "|" at the end of its first line. */
  problem: string;
  /** Position in the window, in pixels. */
  box: { x: number; y: number; width: number; height: number };
}

interface Edges {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

/**
 * Finds texts that don't fit into their place. This class runs in the page, which receives its source code as text. So
 * it must not use anything from outside.
 */
export class PageTexts {
  /** Browsers clip at whole pixels. */
  readonly maxHiddenWidth = 1;
  /** The top and the bottom of a line are usually empty. */
  readonly maxHiddenHeightRatio = 0.25;
  /** In these scripts, a line may end after any letter. */
  readonly unhyphenatedScripts =
    /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\p{Script=Thai}ー]/u;

  findProblems(): TextProblem[] {
    const problems: TextProblem[] = [];
    const addProblem = (text: string, problem: string, { left, top, right, bottom }: Edges) =>
      problems.push({
        text: text.replace(/\s+/g, ' ').trim(),
        problem,
        box: { x: left, y: top, width: right - left, height: bottom - top },
      });

    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) {
      const node = walker.currentNode as Text;
      if (!node.data.trim() || !this.isVisible(node.parentElement)) continue;
      const range = document.createRange();
      range.selectNodeContents(node);
      const problem = this.describeHiddenPart(node, range) ?? this.findBrokenWord(node);
      if (problem) addProblem(node.data, problem, range.getBoundingClientRect());
    }
    for (const input of document.querySelectorAll('input')) {
      if (!this.isVisible(input) || input.value || !this.isPlaceholderTooWide(input)) continue;
      addProblem(input.placeholder, 'cut off', input.getBoundingClientRect());
    }
    return problems;
  }

  /** Returns whether the element belongs to the topmost screen, dialog or sheet. */
  isVisible(element: Element | null): element is Element {
    return (
      !!element &&
      !element.closest('[inert], script, style, noscript') &&
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
    );
  }

  /** Returns undefined if the text is completely visible, or can be scrolled into view. */
  describeHiddenPart(node: Text, range: Range): string | undefined {
    const element = node.parentElement as Element;
    const letterSpacing = Number.parseFloat(getComputedStyle(element).letterSpacing) || 0;
    const lines = [...range.getClientRects()].filter(({ width, height }) => width > 0 && height > 0);
    const { edges, hasEllipsis } = this.getVisibleArea(element);
    const isOutside = (line: Edges) =>
      line.left >= edges.right ||
      line.right <= edges.left ||
      line.top >= edges.bottom ||
      line.bottom <= edges.top;
    // Such texts are on a page that the user can swipe into view.
    if (lines.every(isOutside)) return undefined;
    // Texts of several lines only have an ellipsis at the end. Spaces may be outside at the end of the other lines.
    const maxHiddenWidth =
      hasEllipsis && lines.length === 1 ? 0.1 : this.maxHiddenWidth + Math.max(letterSpacing, 0);
    const isCutOff = lines.some(({ left, right, top, bottom, height }) => {
      const hiddenWidth = Math.max(edges.left - left, right - edges.right);
      const hiddenHeight = Math.max(edges.top - top, bottom - edges.bottom);
      return hiddenWidth > maxHiddenWidth || hiddenHeight > height * this.maxHiddenHeightRatio;
    });
    if (!isCutOff) return undefined;
    return hasEllipsis ? 'cut off with an ellipsis' : 'cut off';
  }

  /** Returns the edges at which the element's text is cut off. In a direction that can be scrolled, they are infinite. */
  getVisibleArea(element: Element): { edges: Edges; hasEllipsis: boolean } {
    const edges = { left: -Infinity, right: Infinity, top: -Infinity, bottom: Infinity };
    const canScroll = { x: false, y: false };
    let hasEllipsis = false;
    const clip = (box: Edges, overflowX: string, overflowY: string) => {
      if (!canScroll.x && overflowX !== 'visible') {
        edges.left = Math.max(edges.left, box.left);
        edges.right = Math.min(edges.right, box.right);
      }
      if (!canScroll.y && overflowY !== 'visible') {
        edges.top = Math.max(edges.top, box.top);
        edges.bottom = Math.min(edges.bottom, box.bottom);
      }
    };
    for (let ancestor: Element | null = element; ancestor; ancestor = ancestor.parentElement) {
      const style = getComputedStyle(ancestor);
      if (style.display === 'inline') continue;
      canScroll.x ||= /auto|scroll/.test(style.overflowX);
      canScroll.y ||= /auto|scroll/.test(style.overflowY);
      clip(this.getContentBox(ancestor, style), style.overflowX, style.overflowY);
      hasEllipsis ||= style.textOverflow === 'ellipsis' && style.overflowX !== 'visible';
    }
    clip({ left: 0, right: innerWidth, top: 0, bottom: innerHeight }, 'hidden', 'hidden');
    return { edges, hasEllipsis };
  }

  /** Returns the box in which the element shows its text. Only an ellipsis already appears before the padding. */
  getContentBox(element: Element, style: CSSStyleDeclaration): Edges {
    const { left, right, top, bottom } = element.getBoundingClientRect();
    if (style.textOverflow !== 'ellipsis') return { left, right, top, bottom };
    return {
      left: left + Number.parseFloat(style.paddingLeft),
      right: right - Number.parseFloat(style.paddingRight),
      top,
      bottom,
    };
  }

  /** Returns undefined if all lines end between words, or with a hyphen. */
  findBrokenWord(node: Text): string | undefined {
    for (const { 0: word, index } of node.data.matchAll(/[\p{L}\p{M}\p{N}]{2,}/gu)) {
      const getTop = (start: number, end: number) => this.getLineTop(node, index + start, index + end);
      if (getTop(0, 1) === getTop(word.length - 1, word.length)) continue;
      const letters = [...new Intl.Segmenter().segment(word)];
      const tops = letters.map(({ index: start, segment }) => getTop(start, start + segment.length));
      const breakPosition = letters.findIndex(
        ({ segment }, position) =>
          position > 0 &&
          tops[position] !== tops[position - 1] &&
          !this.unhyphenatedScripts.test(letters[position - 1]?.segment + segment),
      );
      const breakIndex = letters[breakPosition]?.index;
      if (breakIndex) return `broken word: ${word.slice(0, breakIndex)}|${word.slice(breakIndex)}`;
    }
    return undefined;
  }

  /** Returns the top of the line that contains a letter. */
  getLineTop(node: Text, start: number, end: number): number | undefined {
    const range = document.createRange();
    range.setStart(node, start);
    range.setEnd(node, end);
    // After a soft hyphen, the first box is that of the hyphen.
    return [...range.getClientRects()].at(-1)?.top;
  }

  isPlaceholderTooWide(input: HTMLInputElement): boolean {
    const style = getComputedStyle(input);
    const context = document.createElement('canvas').getContext('2d') as CanvasRenderingContext2D;
    context.font = style.font;
    context.letterSpacing = style.letterSpacing === 'normal' ? '0px' : style.letterSpacing;
    const padding = Number.parseFloat(style.paddingLeft) + Number.parseFloat(style.paddingRight);
    return context.measureText(input.placeholder).width > input.clientWidth - padding + this.maxHiddenWidth;
  }
}
