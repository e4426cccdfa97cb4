/*
 * Keeps an editable element and a model of its text, mentions and selection in step. Typing goes
 * from the element to the model: the new text is read, mentions are adjusted, and the element is
 * rewritten only if it differs from the result. Tags, inserted text, undo and restarts go the
 * other way, from a new model into the element. Both ways end in #report, which stores the model,
 * draws the marks and tells the owner. The elements must be attached before anything is shown,
 * focused or measured.
 */
import {
  countCharacters,
  EMPTY,
  findMarks,
  findNameWord,
  follow,
  insertTag,
  leaveMention,
  Past,
  replace,
  writeOut,
  type Looks,
  type Content,
  type Mark,
  type Mention,
  type RichTag,
  type Selected,
} from './content';
import { getHighlight } from './highlights';

export interface RichTextChange {
  /** The text with the value of each tag instead of its label. */
  text: string;
  /** Length of the visible text, in characters. */
  length: number;
  /**
   * The name being typed, which addTag would replace. Null if there is none, and after start().
   */
  suggestionText: string | null;
}

/** Events and text marks of the field. */
export interface FieldProps extends Looks {
  /**
   * Also called for changes from code, including start().
   */
  onChangeText?(change: RichTextChange): void;
  onContentSizeChange?(event: { contentSize: { width: number; height: number } }): void;
  onFocus?(): void;
  onBlur?(): void;
}

/** The browser splits the text into nodes as it likes, and uses elements for some line breaks. */
const readNode = (node: Node) => (node instanceof Text ? node.data : '\n');

/**
 * Remembers which highlight a range was added to, so that exactly this range can be removed again.
 */
interface Marked {
  mark: Mark;
  highlight: Highlight;
  range: StaticRange;
}

/**
 * The view scrolls and sets padding and height limits, the backdrop shows marks where highlights
 * are missing, and the hint is visible only while the text is empty.
 */
interface Elements {
  view: HTMLElement;
  backdrop: HTMLElement;
  hint: HTMLElement;
  text: HTMLElement;
}

/** Contains only text, even for names, since keyboards can't edit anything else reliably. */
export class Field {
  #props: FieldProps = {};
  #elements!: Elements;
  /**
   * State after the last report. #onInput compares the element with it to find out what changed.
   */
  #content = EMPTY;
  #past = new Past();
  /**
   * The end of the selection that moves. The selection in #content is sorted and doesn't tell
   * which end this is.
   */
  #caret = 0;
  #nameWord: Selected | undefined;
  #unknownName: string | undefined;
  #isComposing = false;
  /**
   * Mutes input, focus and blur while #restartKeyboard moves the focus away and back.
   */
  #isRestarting = false;
  /**
   * In the order of findMarks, since drawMarks compares old and new marks by index.
   */
  #marked: Marked[] = [];

  /**
   * Draws nothing by itself: after a change of looks, drawMarks has to be called too. New
   * callbacks work at once, since the listeners read the props at each event.
   */
  update(props: FieldProps): void {
    this.#props = props;
  }

  /**
   * Returns the function that detaches the field. It also takes the ranges out of their
   * highlights, where they would otherwise remain.
   */
  attach(elements: Elements): () => void {
    this.#elements = elements;
    const { text, view } = elements;
    const attached = new AbortController();
    const { signal } = attached;
    // Leaving the field can make the keyboard commit its unfinished word. That input is ignored,
    // because #show is about to replace the text.
    text.addEventListener('input', (event) => this.#isRestarting || this.#onInput(event as InputEvent), { signal });
    text.addEventListener('beforeinput', (event) => this.#onBeforeInput(event), { signal });
    text.addEventListener('keydown', (event) => this.#onKeyDown(event), { signal });
    text.addEventListener('compositionstart', () => (this.#isComposing = true), { signal });
    text.addEventListener('compositionend', () => (this.#isComposing = false), { signal });
    text.addEventListener('focus', () => this.#isRestarting || this.#props.onFocus?.(), { signal });
    text.addEventListener('blur', () => this.#onBlur(), { signal });
    document.addEventListener('selectionchange', () => this.#hasFocus() && this.#followCaret(), { signal });
    view.addEventListener('click', ({ target }) => text.contains(target as Node) || this.focus(), { signal });
    // Hides the imported function of the same name within this method.
    const follow = () => {
      this.reportSize();
      if (this.#hasFocus()) this.#showEnd();
    };
    const observer = typeof ResizeObserver === 'undefined' ? undefined : new ResizeObserver(follow);
    observer?.observe(text.parentElement!);
    observer?.observe(view);
    return () => {
      attached.abort();
      observer?.disconnect();
      this.#removeMarks();
    };
  }

  /** Restarts with a text that wasn't typed here. */
  start(text: string, mentions: readonly Mention[]): void {
    // Undo must not lead back to the text from before the restart.
    this.#past = new Past();
    this.#unknownName = undefined;
    this.#show({ text, mentions, selection: { start: text.length, end: text.length } }, false);
  }

  /**
   * Replaces the selection, if there is one, and can be undone as a step of its own.
   */
  insertText(text: string): void {
    const { start, end } = this.#content.selection;
    this.#change(replace(this.#content, start, end, text));
  }

  addTag(tag: RichTag): void {
    this.#change(insertTag(this.#content, this.#nameWord ?? this.#content.selection, tag));
  }

  /**
   * Only notes the word. It's passed to findNameWord with the next typed change, and until then
   * #nameWord stays.
   */
  forgetName(): void {
    if (this.#nameWord) this.#unknownName = this.#content.text.slice(this.#nameWord.start, this.#nameWord.end);
  }

  focus(): void {
    // Taken before focusing, which may put the caret elsewhere.
    const { selection } = this.#content;
    this.#elements.text.focus();
    this.#select(selection);
  }

  blur(): void {
    this.#elements.text.blur();
  }

  drawMarks(): void {
    const marks = findMarks(this.#content, this.#props);
    if (!globalThis.CSS?.highlights) {
      this.#drawBehind(marks);
      return;
    }
    // marks before the edited position stay
    const changed = this.#marked.findIndex((marked, index) => !this.#isDrawn(marked, marks[index]));
    // If the second of three marks has changed, the index is 1: the first stays, and the other two
    // are removed and drawn again. Without a difference, all stay and only additional marks are
    // drawn.
    const kept = changed < 0 ? this.#marked.length : changed;
    this.#removeMarks(kept);
    for (const mark of marks.slice(kept)) {
      const [startContainer, startOffset] = this.#findPoint(mark.start);
      const [endContainer, endOffset] = this.#findPoint(mark.end);
      const highlight = getHighlight(mark);
      // A static range doesn't follow later changes of the text, so #isDrawn has to check whether
      // it still fits.
      const range = new StaticRange({ startContainer, startOffset, endContainer, endOffset });
      highlight.add(range);
      this.#marked.push({ mark, highlight, range });
    }
  }

  #isDrawn({ mark, range }: Marked, wanted: Mark | undefined): boolean {
    const node = this.#elements.text.firstChild;
    // Writing the text anew creates another node, and deleting can make the node shorter than the
    // mark. Both make the old range useless, even if the mark is the same.
    const isWhole = range.startContainer === node && range.endContainer === node && mark.end <= (node as Text).length;
    const { start, end, color, property } = mark;
    const isSame = start === wanted?.start && end === wanted.end && color === wanted.color && property === wanted.property;
    return isSame && isWhole;
  }

  #removeMarks(kept = 0) {
    for (const { highlight, range } of this.#marked.splice(kept)) highlight.delete(range);
  }

  /**
   * For browsers that can't colour text in place: the same text is drawn behind the field, with only its marks visible.
   */
  #drawBehind(marks: Mark[]) {
    const { text } = this.#content;
    const parts: (string | Node)[] = [];
    let drawn = 0;
    for (const { start, end, property, color } of marks.sort((one, other) => one.start - other.start)) {
      // Each character is drawn once, or the backdrop would no longer line up with the field. Of
      // the marks 0–5 and 3–8, only the first is drawn.
      if (start < drawn) continue;
      const part = document.createElement('span');
      part.textContent = text.slice(start, end);
      part.style.cssText = property === 'color' ? 'text-decoration: underline' : '';
      part.style.setProperty(property === 'color' ? 'text-decoration-color' : property, color);
      parts.push(text.slice(drawn, start), part);
      drawn = end;
    }
    // Replaces the whole earlier drawing, so nothing has to be removed first.
    this.#elements.backdrop.replaceChildren(...parts, text.slice(drawn));
  }

  #change(content: Content) {
    // Saves the state before the change, as a step that isn't typing.
    this.#past.add(this.#content, false);
    this.#show(content);
  }

  #show(content: Content, isTyped = true) {
    if (this.#isComposing) this.#restartKeyboard();
    const { text } = this.#elements;
    // without it, a final line break would add no line
    text.textContent = content.text.endsWith('\n') ? `${content.text}\n` : content.text;
    // The new text must be in the element by now, since places are looked up in its nodes. The
    // same holds for the marks that #report draws.
    this.#select(content.selection);
    this.#report(content, isTyped);
    this.#showEnd();
  }

  /** Keeps the last line in view while typing. */
  #showEnd() {
    const { text, selection } = this.#content;
    const { view } = this.#elements;
    // With the caret further up, scrolling down would move it out of view.
    if (selection.end === text.length) view.scrollTop = view.scrollHeight;
  }

  /** Otherwise the keyboard would insert its unfinished word into the new text. */
  #restartKeyboard() {
    this.#isRestarting = true;
    // This also ends the composition, since #onBlur resets #isComposing before it checks for a
    // restart.
    this.#elements.text.blur();
    this.#elements.text.focus();
    this.#isRestarting = false;
  }

  #report(content: Content, isTyped = true) {
    // Stored before anything else, since drawMarks reads it and the owner may call the field again
    // from onChangeText.
    this.#content = content;
    this.#caret = content.selection.end;
    this.#nameWord = isTyped ? findNameWord(content, this.#unknownName) : undefined;
    this.#elements.hint.hidden = content.text !== '';
    this.drawMarks();
    this.#props.onChangeText?.({
      text: writeOut(content),
      length: countCharacters(content.text),
      suggestionText: this.#nameWord ? content.text.slice(this.#nameWord.start, this.#nameWord.end) : null,
    });
  }

  /** Call this also when a new style changes the height. */
  reportSize(): void {
    const { text, view } = this.#elements;
    const { width, height } = text.parentElement!.getBoundingClientRect();
    // Without a width, the field isn't laid out, and its height would mean nothing.
    if (!width) return;
    const { minHeight, maxHeight, paddingTop, paddingBottom } = getComputedStyle(view);
    const wanted = height + parseFloat(paddingTop) + parseFloat(paddingBottom);
    // The value "none" can't be parsed as a number and becomes no limit.
    const most = parseFloat(maxHeight) || Infinity;
    // With a text height of 100, paddings of 8 and a maximum of 96, 116 is wanted and 96 reported.
    // The minimum wins if the limits contradict each other.
    this.#props.onContentSizeChange?.({
      contentSize: { width, height: Math.max(parseFloat(minHeight) || 0, Math.min(wanted, most)) },
    });
  }

  #onBlur() {
    // Safari doesn't always report the end of a composed word
    this.#isComposing = false;
    if (this.#isRestarting) return;
    // Stores the last selection, to which focus() returns.
    this.#followCaret();
    this.#props.onBlur?.();
  }

  #onInput({ inputType }: InputEvent) {
    const element = this.#elements.text;
    const before = this.#content;
    // composed text with several lines may contain block elements
    const hasBlocks = element.querySelector(':not(br)') !== null;
    const written = hasBlocks ? element.innerText : Array.from(element.childNodes, readNode).join('');
    // Removes the extra line break that only makes an empty last line visible, such as the one
    // #show adds.
    const text = written.replace(/\n$/, '');
    if (text === before.text && !hasBlocks) return;
    // Assumes that the change happened before the old caret: if it was at 5 and the text grew from
    // 10 to 13 characters, it's now at 8.
    const caret = before.selection.end + text.length - before.text.length;
    // Places can be counted only among direct child nodes, so with block elements the estimate is
    // used.
    const selection = (!hasBlocks && this.#readSelection(text.length)) || { start: caret, end: caret };
    const content = follow(before, text, selection);
    // undoing pasted or dropped text doesn't also undo the word before it
    const isTyping = !inputType?.startsWith('insertFrom') && content.mentions.length === before.mentions.length;
    this.#past.add(before, isTyping);
    // If the element already has the right text, it's left alone, so that the keyboard can
    // continue its word.
    if (content.text === text && !hasBlocks) this.#report(content);
    else this.#show(content);
  }

  #onBeforeInput(event: InputEvent) {
    // The input uses the stored selection, which must be current. During composition the selection
    // belongs to the keyboard.
    if (!event.isComposing) this.#followCaret();
    const { inputType, data } = event;
    if (inputType === 'historyUndo' || inputType === 'historyRedo') {
      // The browser doesn't know the texts that were set by code, so only #past can undo them.
      event.preventDefault();
      this.#goBack(inputType === 'historyRedo');
    } else if (inputType === 'insertText' && data?.includes('\n')) {
      // several lines from the keyboard's own clipboard, from which the browser would create block elements
      event.preventDefault();
      this.insertText(data);
    }
  }

  #onKeyDown(event: KeyboardEvent) {
    if (!event.isComposing) this.#followCaret();
    // the browser sends its undo event only if it has something to undo itself
    const key = event.key.toLowerCase();
    // Ctrl or Cmd with Z undoes; with Shift and Z, or with Y, it redoes. Combinations with Alt are
    // left to the browser.
    if (!(event.ctrlKey || event.metaKey) || event.altKey || (key !== 'z' && key !== 'y')) return;
    // Otherwise the browser's own undo event could follow and go back a second step.
    event.preventDefault();
    this.#goBack(key === 'y' || event.shiftKey);
  }

  #goBack(isRedo: boolean) {
    const content = isRedo ? this.#past.redo(this.#content) : this.#past.undo(this.#content);
    if (!content) return;
    // Not through #change, which would add going back as a new step.
    this.#show(content);
    this.#showCaret();
  }

  /** Scrolls to the latest change. */
  #showCaret() {
    const { view } = this.#elements;
    const range = document.createRange();
    range.setStart(...this.#findPoint(this.#caret));
    const caret = range.getBoundingClientRect();
    const { top, bottom } = view.getBoundingClientRect();
    // A range without a box, as in an empty field, has no position to scroll to.
    if (!caret.height) return;
    // Scrolls just as far as needed: a caret ending at 320 in a view ending at 300 moves it by 20.
    if (caret.top < top) view.scrollTop -= top - caret.top;
    else if (caret.bottom > bottom) view.scrollTop += caret.bottom - bottom;
  }

  /**
   * The caret skips names, and a selection contains them completely. Also called before input, since the browser's
   * event may come too late for fast typing.
   */
  #followCaret() {
    const { mentions, text, selection } = this.#content;
    const now = this.#readSelection(text.length);
    if (!now) return;
    const { anchor, focus } = now;
    const isCaret = anchor === focus;
    // The last argument tells whether this is the later end of the selection. If it was dragged
    // from 10 back to 4, it's false for the focus and true for the anchor. A mere caret has no
    // such side.
    const newFocus = leaveMention(mentions, focus, this.#caret, isCaret ? undefined : focus > anchor);
    const newAnchor = isCaret ? newFocus : leaveMention(mentions, anchor, anchor, anchor > focus);
    // Written only if it differs, since setting the selection causes another event that leads back
    // here. The direction is kept, so start may be greater than end.
    if (newFocus !== focus || newAnchor !== anchor) this.#select({ start: newAnchor, end: newFocus });
    const start = Math.min(newAnchor, newFocus);
    const end = Math.max(newAnchor, newFocus);
    this.#caret = newFocus;
    // After typing, #report has already stored this selection. Going on would end the word for
    // undo after each letter.
    if (start === selection.start && end === selection.end) return;
    this.#past.endWord();
    this.#content = { ...this.#content, selection: { start, end } };
  }

  #readSelection(length: number) {
    const { anchorNode, anchorOffset, focusNode, focusOffset } = getSelection()!;
    const { text } = this.#elements;
    // The selection can be elsewhere on the page, or missing. Callers then keep what they have.
    if (!text.contains(anchorNode) || !text.contains(focusNode)) return undefined;
    // The extra line break at the end isn't part of the text, so a caret behind it counts as the
    // end.
    const anchor = Math.min(this.#findPlace(anchorNode!, anchorOffset), length);
    const focus = Math.min(this.#findPlace(focusNode!, focusOffset), length);
    return { anchor, focus, start: Math.min(anchor, focus), end: Math.max(anchor, focus) };
  }

  #hasFocus(): boolean {
    return document.activeElement === this.#elements.text;
  }

  /** Only with the focus, since setting the selection would also move the focus. */
  #select({ start, end }: Selected) {
    if (this.#hasFocus()) getSelection()!.setBaseAndExtent(...this.#findPoint(start), ...this.#findPoint(end));
  }

  /**
   * Converts a position in the page into one in the text. In the element itself the offset counts
   * nodes, in a text node characters. With the nodes "ab", a line break and "cd", offset 2 in the
   * element gives 3, and offset 1 in "cd" gives 4. The node must be the element or its direct
   * child.
   */
  #findPlace(node: Node, offset: number): number {
    const { text } = this.#elements;
    const nodes = [...text.childNodes];
    const before = nodes.slice(0, node === text ? offset : nodes.indexOf(node as ChildNode));
    return before.reduce((sum, one) => sum + readNode(one).length, node === text ? 0 : offset);
  }

  /**
   * The reverse of #findPlace. With the same nodes, place 3 leaves 1 after "ab", which the line
   * break uses up, so the result is offset 2 in the element. Between two nodes, the end of the
   * earlier one is chosen.
   */
  #findPoint(place: number): [Node, number] {
    const { text } = this.#elements;
    let rest = place;
    for (const [index, node] of text.childNodes.entries()) {
      const { length } = readNode(node);
      if (rest <= length) return node instanceof Text ? [node, rest] : [text, index + rest];
      rest -= length;
    }
    // Reached in an empty field, or if the place is beyond the text.
    return [text, text.childNodes.length];
  }
}
