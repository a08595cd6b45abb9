import { Drag } from './Drag';

/**
 * Lets drags on a stage turn the preview in its opening, also when they leave it. The stage has the class `turning`
 * meanwhile. The result ends a drag that is under way: give it to the window's `atEnd`.
 */
export function turnPreviewBy(stage: HTMLElement, opening = stage): () => void {
  let drag: Drag | undefined;
  const press = (event: MouseEvent | TouchEvent) => {
    event.preventDefault();
    drag?.cancel();
    let turned = 0;
    stage.classList.add('turning');
    drag = new Drag(event, {
      slop: 0,
      move({ dx }) {
        if (PreviewRender.isShownIn(opening)) PreviewRender.rotateBy(dx - turned);
        turned = dx;
      },
      end: () => stage.classList.remove('turning'),
    });
  };
  stage.addEventListener('mousedown', press);
  stage.addEventListener('touchstart', press, { passive: false });
  return () => drag?.cancel();
}
