import type * as THREE from 'three';
import { emojiDecode } from '../../helpers/chat/emoji';
import { plainTexture } from '../../platform/scene/plainTexture';
import type { Pen } from './Sketch';

/** Pixels. */
const BALLOON_FONT_SIZE = 13;
const BALLOON_FONT = `${BALLOON_FONT_SIZE}px Arial`;
const BALLOON_LINE_GAP = 4;
const BALLOON_MAX_TEXT_WIDTH = 200;
const BALLOON_MAX_LINES = 5;
const BALLOON_PAD_X = 12;
const BALLOON_PAD_Y = 7;
/** Room for the shadow. */
const BALLOON_MARGIN = 6;
const BALLOON_RADIUS = 9;
/** No wider than what is straight of the edge below a single letter. */
const BALLOON_TAIL_W = 10;
const BALLOON_TAIL_H = 8;

const LINE_HEIGHT = BALLOON_FONT_SIZE + BALLOON_LINE_GAP;

interface ChatBalloon {
  /** For the caller to dispose of. */
  texture: THREE.Texture;
  width: number;
  height: number;
}

/** Draws what somebody says as a speech balloon, its tail's tip at the bottom of the picture's middle. */
export function createChatBalloon(text?: string | null): ChatBalloon | null {
  if (!text) return null;
  const canvas = document.createElement('canvas');
  const pen = canvas.getContext('2d')!;
  pen.font = BALLOON_FONT;
  const lines = wrap(pen, emojiDecode(text));
  const widest = Math.max(...lines.map((line) => pen.measureText(line).width));
  // Even, so that a picture that is centred on a pixel stays sharp.
  const width = 2 * Math.ceil(widest / 2) + 2 * BALLOON_PAD_X;
  const height = lines.length * LINE_HEIGHT + 2 * BALLOON_PAD_Y;
  canvas.width = width + 2 * BALLOON_MARGIN;
  canvas.height = height + 2 * BALLOON_MARGIN + BALLOON_TAIL_H;

  traceOutline(pen, width, height);
  pen.fillStyle = 'rgba(255, 255, 255, 0.94)';
  pen.shadowColor = 'rgba(0, 0, 0, 0.35)';
  pen.shadowBlur = 4;
  pen.shadowOffsetY = 1;
  pen.fill();
  pen.shadowColor = 'transparent';
  pen.strokeStyle = 'rgba(0, 0, 0, 0.55)';
  pen.lineWidth = 1.5;
  pen.stroke();

  // A new size has reset the pen.
  pen.font = BALLOON_FONT;
  pen.textAlign = 'center';
  pen.textBaseline = 'top';
  pen.fillStyle = '#20242c';
  lines.forEach((line, i) => {
    pen.fillText(line, canvas.width / 2, BALLOON_MARGIN + BALLOON_PAD_Y + i * LINE_HEIGHT);
  });

  return { texture: plainTexture(canvas), width: canvas.width, height: canvas.height };
}

/** Breaks at blanks: a word that is too wide for a line gets one of its own, and stands out. */
function wrap(pen: Pen, text: string): string[] {
  const lines: string[] = [];
  for (const paragraph of text.split(/\r?\n/)) {
    let line = '';
    for (const word of paragraph.split(' ').flatMap((word) => cut(pen, word))) {
      const longer = line ? `${line} ${word}` : word;
      if (line && pen.measureText(longer).width > BALLOON_MAX_TEXT_WIDTH) {
        lines.push(line);
        line = word;
      } else {
        line = longer;
      }
    }
    lines.push(line);
  }
  if (lines.length <= BALLOON_MAX_LINES) return lines;
  const shown = lines.slice(0, BALLOON_MAX_LINES);
  shown[BALLOON_MAX_LINES - 1] += '…';
  return shown;
}

/** A word that would leave the window, as a pasted address may, goes on in the next line. */
function cut(pen: Pen, word: string): string[] {
  // Its speaker may stand at the window's side.
  const widest = Math.max(BALLOON_MAX_TEXT_WIDTH, innerWidth / 3);
  if (pen.measureText(word).width <= widest) return [word];
  const pieces = [''];
  for (const letter of word) {
    const longer = pieces.at(-1) + letter;
    if (pen.measureText(longer).width > widest) pieces.push(letter);
    else pieces[pieces.length - 1] = longer;
  }
  return pieces;
}

/** Bubble and tail in one, so that there is no seam between them. */
function traceOutline(pen: Pen, width: number, height: number): void {
  const left = BALLOON_MARGIN;
  const top = BALLOON_MARGIN;
  const right = left + width;
  const bottom = top + height;
  const tail = left + width / 2;
  const radius = Math.min(BALLOON_RADIUS, width / 2, height / 2);
  pen.beginPath();
  pen.moveTo(left + radius, top);
  pen.arcTo(right, top, right, bottom, radius);
  pen.arcTo(right, bottom, left, bottom, radius);
  pen.lineTo(tail + BALLOON_TAIL_W / 2, bottom);
  pen.lineTo(tail, bottom + BALLOON_TAIL_H);
  pen.lineTo(tail - BALLOON_TAIL_W / 2, bottom);
  pen.arcTo(left, bottom, left, top, radius);
  pen.arcTo(left, top, right, top, radius);
  pen.closePath();
}

declare global {
  interface UI {
    createChatBalloon: typeof createChatBalloon;
  }
}
ui.createChatBalloon = createChatBalloon;
