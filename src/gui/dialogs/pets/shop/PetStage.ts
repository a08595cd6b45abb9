import { turnPreviewBy } from '#src/gui/pointer/turnPreviewBy';
import type { Dialog } from '#src/gui/widgets/Dialog';
import { NPC_DATA } from '#src/loaders/columns';
import { cellNumbers } from '#src/loaders/tables/cellNumbers';
import { NpcPawn } from '#src/pawns/npc/NpcPawn';

/** The chosen pet's own model, which turns. It lasts as long as its window. */
export class PetStage {
  readonly #opening: HTMLElement;
  readonly #loading: HTMLElement;
  #pawn: NpcPawn | null = null;
  /** 0 once the window has closed. */
  #wanted = 0;

  constructor(window: Dialog) {
    const stage = window.find('.pet-stage');
    this.#opening = stage.querySelector('.opening')!;
    this.#loading = stage.querySelector('.stage-loading')!;
    PreviewRender.begin(this.#opening, 'pet');
    window.atEnd(turnPreviewBy(stage, this.#opening));
    window.atEnd(() => {
      this.#wanted = 0;
      if (PreviewRender.isShownIn(this.#opening)) PreviewRender.end();
      this.#pawn?.destroy();
    });
  }

  show(npcIdx: number): void {
    this.#wanted = npcIdx;
    this.#loading.hidden = false;
    GDM.get('list_npc', 'npc_chars', 'npc_models', (table) => {
      if (this.#wanted !== npcIdx) return;
      const pawn = new NpcPawn();
      pawn.setScale(cellNumbers(table.row(npcIdx))[NPC_DATA.SIZE]);
      // Only its shadow stays lower, under the paws: the preview stands the pawn itself at the origin.
      pawn.setGroundOffset(Pet.GROUND_OFFSET);
      pawn.setModel(npcIdx, () => {
        pawn.playIdleMotion();
        this.#loading.hidden = true;
      });
      // Another window may have taken the preview meanwhile.
      if (!PreviewRender.isShownIn(this.#opening)) PreviewRender.begin(this.#opening, 'pet');
      PreviewRender.setPawn(pawn);
      this.#pawn?.destroy();
      this.#pawn = pawn;
    });
  }
}
