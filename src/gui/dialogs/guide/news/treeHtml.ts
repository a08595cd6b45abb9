/*
 * Builds the tables that tell what each stat raises for the jobs of a tree. `job` picks the
 * phrases by comparing a job's weights with the defaults, `STAT_TREES` holds the results, worked
 * out once when the module loads, and `treeHtml` turns one tree into markup.
 */
import { JOB_DEFAULTS, JOB_NAMES, JOB_WEIGHTS, type JobWeights, VISITOR } from '#src/gamedata/character/jobWeights';

/**
 * This order ties the code together: `job` fills `phrases` in it, and `treeHtml` finds each phrase
 * by the same index.
 */
export const STAT_NAMES = ['STR', 'DEX', 'INT', 'CON', 'SEN', 'CHA'] as const;

type Phrases = [usual: string, ...variants: [stressed: keyof JobWeights, phrase: string][]];

/** What each stat raises. A job gets the first variant whose weight it has above the usual one. */
const PHRASES: Record<(typeof STAT_NAMES)[number], Phrases> = {
  STR: ['Attack, max HP, defense, carrying', ['weight_str', 'Attack, max HP, defense, <b>more carrying</b>']],
  DEX: ['Dodge, attack speed', ['ap_dex', 'Dodge, attack speed, <b>attack</b>']],
  INT: [
    'Magic attack and defense, max MP, healing',
    ['heal_int', 'Magic attack and defense, max MP, <b>much more healing</b>'],
  ],
  CON: [
    'Accuracy, recovery',
    ['ap_con_gun_only', 'Accuracy, recovery, <b>attack with guns</b>'],
    ['ap_con', 'Accuracy, recovery, <b>attack</b>'],
  ],
  SEN: [
    'Critical hits',
    ['ap_sen', 'Critical hits, <b>attack</b>'],
    ['map_sen', 'Critical hits, <b>magic attack</b>'],
    ['craft_sen', 'Critical hits, <b>craft quality</b>'],
  ],
  CHA: [
    'Healing, buffs, drops',
    ['dot_cha', '<b>More healing and buffs, damage over time</b>, drops'],
    ['heal_cha', '<b>The most healing and buffs, critical defense</b>, drops'],
    ['critdef_cha', 'Healing, buffs, drops, <b>critical defense</b>'],
  ],
};

function job(jobNo: number, name = JOB_NAMES[jobNo]) {
  const phrases = STAT_NAMES.map((stat) => {
    const [usual, ...variants] = PHRASES[stat];
    // A weight equal to the default keeps the usual phrase. Where several variants fit, their
    // order in `PHRASES` decides: a job with both `dot_cha` and `heal_cha` raised gets the
    // `dot_cha` text.
    return variants.find(([weight]) => JOB_WEIGHTS[jobNo][weight] > JOB_DEFAULTS[weight])?.[1] ?? usual;
  });
  return { name, phrases };
}

/**
 * The calls to `job` run at load, so this has to stay below `PHRASES`.
 */
export const STAT_TREES = {
  visitor: { name: 'Visitor', jobs: [job(VISITOR, 'Visitor (Novice)')] },
  soldier: { name: 'Soldier Tree', jobs: [job(111), job(121), job(122)] },
  muse: { name: 'Muse Tree', jobs: [job(211), job(221), job(222)] },
  hawker: { name: 'Hawker Tree', jobs: [job(311), job(321), job(322)] },
  dealer: { name: 'Dealer Tree', jobs: [job(411), job(421), job(422)] },
};

/** A table for each job of a tree: what its six stats raise. */
export function treeHtml(tree: keyof typeof STAT_TREES): string {
  const { jobs } = STAT_TREES[tree];
  const tables = jobs.map(({ name, phrases }) => {
    const rows = STAT_NAMES.map((stat, i) => `<tr><th>${stat}</th><td>${phrases[i]}</td></tr>`).join('');
    // A tree with one job, such as `visitor`, gets its table without a heading.
    return `${jobs.length > 1 ? `<h4 class="news-job">${name}</h4>` : ''}<table class="news-stats">${rows}</table>`;
  });
  return tables.join('');
}
