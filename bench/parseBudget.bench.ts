/*
 * Checks that ParseQueue keeps to its time budget while many files wait. Both ways use one queue
 * and the same large table, so a file costs the same in either.
 */
import { encodeDataTable } from '#sampleworld/formats/tables/encodeDataTable';
import { DataTable } from '#src/loaders/tables/DataTable';
import { PARSE_BUDGET_MS, ParseQueue } from '#src/loaders/transfer/ParseQueue';
import type { BinaryReader } from '#src/util/BinaryReader';
import type { Comparison } from './measure';

const QUEUED = 200;

export default [
  {
    name: "one frame's parsing with 200 files queued / the parse budget and one file",
    limit: 1.02,
    prepare() {
      const rows = Array.from({ length: 100_000 }, (_, row) => [`${row}`, 'name', '', '12']);
      const response = encodeDataTable(rows).slice().buffer;
      const callback = (file: BinaryReader) => void new DataTable(file, 'LIST_TEST.STB');
      const files = new ParseQueue();
      return {
        ours() {
          // Tops the queue up to 200 again, as the drain before has taken some out.
          while (files.backlog < QUEUED) files.push({ callback, response, path: 'LIST_TEST.STB', npc: false }, false);
          files.drain();
        },
        other() {
          // Spins until the budget is spent, then adds the cost of a file: the most that ours
          // should need if a file begun in time may finish late.
          const end = performance.now() + PARSE_BUDGET_MS;
          while (performance.now() < end);
          files.push({ callback, response, path: 'LIST_TEST.STB', npc: false }, true);
          files.drain(0);
        },
      };
    },
  },
] satisfies Comparison[];
