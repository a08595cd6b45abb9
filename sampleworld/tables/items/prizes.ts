import { rows } from '../table';

/** What wheel and slot machine pay out. The client has a large picture for each, by its number. */
export const PRIZE_MATERIALS = rows(
  `
  no    NAME        TYPE      STANDARD_PRICE  WEIGHT  QUALITY  RUNE_BONUS
  392   Scarab      CATALYST  90              1       45       -
        "A catalyst for refining. It rolls luck uphill."
  518   Red Powder  CATALYST  20              1       20       -
        "A catalyst for refining, left over from the fair's fireworks."
  527   Lisent Na   METAL     15              1       20       -
        "A metal that grows like ice, and never melts."
  529   Lisent Au   METAL     45              1       35       -
        "The same metal, after a century in the sun."
  1002  Venurune    PROTECTS  300             1       20       -
        "A protection for refining, with the evening star cut into it."
`,
  { METAL: 425, CATALYST: 408, PROTECTS: 409 },
);
