/** What a family keeps for each player, character or server: made when it is first asked for, and gone with its owner. */
export function oneEach<Owner extends object, Kept>(make: (owner: Owner) => Kept): (owner: Owner) => Kept {
  const all = new WeakMap<Owner, Kept>();
  return (owner) => {
    if (!all.has(owner)) all.set(owner, make(owner));
    return all.get(owner)!;
  };
}
