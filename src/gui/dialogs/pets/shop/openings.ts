/*
 * Opens the pet shop by name, with the preview renderer loaded beforehand.
 */
import '#src/helpers/views/PreviewRender';
import type { Openings } from '#src/gui/testing/Openings';

export const openings: Openings = { petshop: () => ui.petShopDialog() };
