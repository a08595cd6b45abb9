/*
 * Fills a page with buttons, first for the rows of SOUNDS, then for the day and night music of the
 * zones. They all go through #addCard, which puts the button in place at once and draws its wave
 * later, when SoundFiles hands over the audio. A click doesn't use that audio: it goes to
 * SoundManager. The load screen goes away without waiting for the waves.
 */
import './sounds.css';
import { soundPath } from '#sampleworld/sounds/paths';
import { SOUNDS } from '#sampleworld/tables/sounds';
import { LIST_ZONE } from '#sampleworld/tables/zones/zones';
import { SoundFiles } from '#src/audio/SoundFiles';
import { ZONE_TABLE } from '#src/loaders/columns';
import { createElement } from '#src/platform/dom';
import { State } from '#src/states/State';

/**
 * Serves as the canvas size and as the bounds of the drawing in drawWave, which paints one bar per
 * pixel of width.
 */
const WAVE = { width: 440, height: 96 };

/** Every sound and every piece of music: its wave, where the game uses it, and at a click the thing itself. */
class SoundsState extends State {
  readonly #files = new SoundFiles(new AudioContext());
  readonly #cards = createElement('div', 'sounds');

  override enter(): void {
    for (const [row, { NAME, USE }] of Object.entries(SOUNDS)) {
      this.#addCard(String(USE), soundPath(String(NAME)), () => SoundManager.play(row));
    }
    for (const zone of LIST_ZONE) {
      for (const time of ['DAY', 'NIGHT'] as const) {
        const path = String(zone[ZONE_TABLE[`${time}_MUSIC`]]);
        // Builds a zone row that is empty but for its music. The night piece goes into the day
        // column too, so both kinds of button hand over the same shape of row.
        const play = () => SoundManager.setZone(Object.assign([], { [ZONE_TABLE.DAY_MUSIC]: path }));
        // A zone without music for this time of day has an empty cell and gets no card.
        if (path) this.#addCard(`${zone[ZONE_TABLE.NAME]}, by ${time.toLowerCase()}`, path, play);
      }
    }
    document.body.append(this.#cards);
    LoadScreen.hide();
  }

  #addCard(use: string, path: string, play: () => void): void {
    const card = Object.assign(createElement('button', ''), { onclick: play });
    const wave = Object.assign(createElement('canvas', ''), WAVE);
    const figures = createElement('small', '');
    card.append(use, wave, figures);
    this.#cards.append(card);
    this.#files.data(path, (audio) => {
      // Keeps the last two parts of the path, so a/b/c/d.ogg is shown as c/d.ogg.
      const name = path.split('/').slice(-2).join('/');
      figures.textContent = audio ? `${name} · ${audio.duration.toFixed(2)} s` : `${name} is missing`;
      if (audio) drawWave(wave, audio.getChannelData(0));
    });
  }
}

function drawWave(canvas: HTMLCanvasElement, samples: Float32Array): void {
  const pen = Object.assign(canvas.getContext('2d')!, { fillStyle: '#e9c481' });
  // Rounded up, so that the bars reach the end of the sound. 44100 samples give 101 to a bar; the
  // last three bars then start beyond the end, get an empty subarray and count as silence.
  const each = Math.ceil(samples.length / WAVE.width);
  for (let x = 0; x < WAVE.width; x++) {
    const loudest = samples.subarray(x * each, (x + 1) * each).reduce((most, it) => Math.max(most, Math.abs(it)), 0);
    // Silence still leaves a line one pixel high. A peak of 0.5 gives 48 pixels, centred from 24
    // to 72.
    const height = Math.max(1, loudest * WAVE.height);
    pen.fillRect(x, (WAVE.height - height) / 2, 1, height);
  }
}

StateManager.register('sounds', SoundsState);
