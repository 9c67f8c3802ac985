interface Edges {
  left: number;
  right: number;
  top: number;
  bottom: number;
}

export interface TextProblem {
  /** The text of the page. It may differ from the translation in its case, and has values instead of placeholders. */
  text: string;
  problem: string;
}

/** An element around a text. */
interface Container {
  box: Edges;
  style: CSSStyleDeclaration;
}

/**
 * Finds texts that don't fit into their place. This class runs in the page, which receives its source code as text. So
 * it must not use anything from outside.
 */
export class PageTexts {
  /** Browsers clip at whole pixels. */
  readonly roundingTolerance = 1;
  /** The top and the bottom of a line are usually empty, so a part of the line's height can be hidden. */
  readonly maxHiddenHeightRatio = 0.25;
  /** From this part of its height on, a line that is outside its container probably overlaps something else. */
  readonly maxOverflowHeightRatio = 0.6;
  /** Smaller letters are hard to read. */
  readonly minFontSize = 8;
  /** In these scripts, a line may end after nearly any letter. */
  readonly unhyphenatedScripts =
    /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}\p{Script=Thai}ー]/u;
  /** In Japanese, no line may start with a small kana or the sign for a long vowel. */
  readonly smallKana = /^[ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶー]/;

  private readonly containers = new Map<Element, Container>();

  findProblems(): TextProblem[] {
    const problems: TextProblem[] = [];
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
    while (walker.nextNode()) {
      const node = walker.currentNode as Text;
      if (!node.data.trim() || !this.isVisible(node.parentElement)) continue;
      const words = this.getWordBoxes(node);
      const problem =
        this.describeHiddenPart(node.parentElement, words) ??
        this.describeOverflow(node.parentElement, words) ??
        this.describeBrokenWord(node) ??
        this.describeSmallLetters(node.parentElement);
      if (problem) problems.push({ text: node.data.replace(/\s+/g, ' ').trim(), problem });
    }
    for (const input of document.querySelectorAll('input')) {
      if (this.isVisible(input) && !input.value && this.isPlaceholderTooWide(input))
        problems.push({ text: input.placeholder, problem: 'cut off' });
    }
    return problems;
  }

  /** Returns whether the element belongs to the topmost screen, dialog or sheet. */
  private isVisible(element: Element | null): element is Element {
    return (
      !!element &&
      !element.closest('[inert], script, style, noscript') &&
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true })
    );
  }

  /** Returns the boxes of the words. A word on two lines has two boxes. Spaces at the end of a line don't need space. */
  private getWordBoxes(node: Text): DOMRect[] {
    return [...node.data.matchAll(/\S+/g)].flatMap(({ 0: word, index }) => [
      ...this.getBoxes(node, index, index + word.length),
    ]);
  }

  private getBoxes(node: Text, start: number, end: number): DOMRect[] {
    const range = document.createRange();
    range.setStart(node, start);
    range.setEnd(node, end);
    return [...range.getClientRects()].filter(({ width, height }) => width > 0 && height > 0);
  }

  /** Returns the elements around a text, starting with the innermost one. */
  private getContainers(element: Element): Container[] {
    const containers: Container[] = [];
    for (let current: Element | null = element; current; current = current.parentElement) {
      const container = this.containers.get(current) ?? {
        box: current.getBoundingClientRect(),
        style: getComputedStyle(current),
      };
      this.containers.set(current, container);
      if (container.style.display !== 'inline') containers.push(container);
    }
    return containers;
  }

  /** Returns undefined if the text is completely visible, or can be scrolled into view. */
  private describeHiddenPart(element: Element, words: readonly DOMRect[]): string | undefined {
    const { edges, hasEllipsis } = this.getVisibleArea(element);
    const isOutside = (word: Edges) =>
      word.left >= edges.right ||
      word.right <= edges.left ||
      word.top >= edges.bottom ||
      word.bottom <= edges.top;
    // Such texts are on a page that the user can swipe into view.
    if (words.every(isOutside)) return undefined;
    // An ellipsis appears as soon as the text is a fraction of a pixel too wide.
    const maxHiddenWidth = hasEllipsis ? 0.1 : this.roundingTolerance + this.getLetterSpacing(element);
    const isCutOff = words.some(
      (word) =>
        this.getOuterWidth(word, edges) > maxHiddenWidth ||
        this.getOuterHeight(word, edges) > word.height * this.maxHiddenHeightRatio,
    );
    if (!isCutOff) return undefined;
    return hasEllipsis ? 'cut off with an ellipsis' : 'cut off';
  }

  /** Returns the edges at which the element's text is cut off. In a direction that can be scrolled, they are infinite. */
  private getVisibleArea(element: Element): { edges: Edges; hasEllipsis: boolean } {
    const edges = { left: -Infinity, right: Infinity, top: -Infinity, bottom: Infinity };
    const canScroll = { x: false, y: false };
    let hasEllipsis = false;
    const cutOff = (box: Edges, isCutOffX: boolean, isCutOffY: boolean) => {
      if (isCutOffX && !canScroll.x) {
        edges.left = Math.max(edges.left, box.left);
        edges.right = Math.min(edges.right, box.right);
      }
      if (isCutOffY && !canScroll.y) {
        edges.top = Math.max(edges.top, box.top);
        edges.bottom = Math.min(edges.bottom, box.bottom);
      }
    };
    for (const { box, style } of this.getContainers(element)) {
      canScroll.x ||= /auto|scroll/.test(style.overflowX);
      canScroll.y ||= /auto|scroll/.test(style.overflowY);
      const endsWithEllipsis = style.textOverflow === 'ellipsis' && style.overflowX !== 'visible';
      // An ellipsis doesn't cover the padding.
      const paddingLeft = endsWithEllipsis ? Number.parseFloat(style.paddingLeft) : 0;
      const paddingRight = endsWithEllipsis ? Number.parseFloat(style.paddingRight) : 0;
      const { left, right, top, bottom } = box;
      const visibleBox = { left: left + paddingLeft, right: right - paddingRight, top, bottom };
      cutOff(visibleBox, style.overflowX !== 'visible', style.overflowY !== 'visible');
      hasEllipsis ||= endsWithEllipsis;
    }
    cutOff({ left: 0, right: innerWidth, top: 0, bottom: innerHeight }, true, true);
    return { edges, hasEllipsis };
  }

  /** Returns undefined if all words are inside the elements that contain them. */
  private describeOverflow(element: Element, words: readonly DOMRect[]): string | undefined {
    const maxOuterWidth = 2 * this.roundingTolerance + this.getLetterSpacing(element);
    let isClippedX = false;
    let isClippedY = false;
    for (const { box, style } of this.getContainers(element)) {
      isClippedX ||= style.overflowX !== 'visible';
      isClippedY ||= style.overflowY !== 'visible';
      if (!isClippedX && words.some((word) => this.getOuterWidth(word, box) > maxOuterWidth))
        return 'wider than its place';
      const isTooHigh = (word: DOMRect) =>
        this.getOuterHeight(word, box) > word.height * this.maxOverflowHeightRatio;
      if (!isClippedY && words.some(isTooHigh)) return 'higher than its place';
      // The place of such an element doesn't depend on the elements around it.
      if (style.position === 'absolute') return undefined;
    }
    return undefined;
  }

  private getOuterWidth(word: Edges, container: Edges): number {
    return Math.max(container.left - word.left, word.right - container.right);
  }

  private getOuterHeight(word: Edges, container: Edges): number {
    return Math.max(container.top - word.top, word.bottom - container.bottom);
  }

  /** Returns the width of the space after the last letter, which doesn't have to be visible. */
  private getLetterSpacing(element: Element): number {
    return Math.max(Number.parseFloat(getComputedStyle(element).letterSpacing) || 0, 0);
  }

  /** Returns undefined if all lines end between words, or with a hyphen. */
  private describeBrokenWord(node: Text): string | undefined {
    for (const { 0: word, index } of node.data.matchAll(/[\p{L}\p{M}\p{N}]{2,}/gu)) {
      // The first letter after a soft hyphen also has the box of the hyphen, so use the last box.
      const getTop = (start: number, end: number) =>
        this.getBoxes(node, index + start, index + end).at(-1)?.top;
      if (getTop(0, 1) === getTop(word.length - 1, word.length)) continue;
      const letters = [...new Intl.Segmenter().segment(word)];
      const tops = letters.map(({ index: start, segment }) => getTop(start, start + segment.length));
      const lineStart = letters.find(
        ({ segment }, position) =>
          position > 0 &&
          tops[position] !== tops[position - 1] &&
          (this.smallKana.test(segment) ||
            !this.unhyphenatedScripts.test(letters[position - 1]?.segment + segment)),
      );
      if (lineStart) return `broken word: ${word.slice(0, lineStart.index)}|${word.slice(lineStart.index)}`;
    }
    return undefined;
  }

  private describeSmallLetters(element: Element): string | undefined {
    const fontSize = Number.parseFloat(getComputedStyle(element).fontSize);
    return fontSize < this.minFontSize ? `small letters: ${fontSize} pixels` : undefined;
  }

  private isPlaceholderTooWide(input: HTMLInputElement): boolean {
    const style = getComputedStyle(input);
    const context = document.createElement('canvas').getContext('2d') as CanvasRenderingContext2D;
    context.font = style.font;
    context.letterSpacing = style.letterSpacing === 'normal' ? '0px' : style.letterSpacing;
    const padding = Number.parseFloat(style.paddingLeft) + Number.parseFloat(style.paddingRight);
    const { width } = context.measureText(input.placeholder);
    return width > input.clientWidth - padding + this.roundingTolerance;
  }
}
