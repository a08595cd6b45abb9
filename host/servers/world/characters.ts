/*
 * Answers the requests to list, create, delete and select the characters of an account. All of
 * them work on the account's own character array, which listing replaces and creating extends at
 * the front. Deletion only sets a time; the character goes when a list is asked for after that
 * time. Selecting issues the ticket with which the client goes on to the zone server.
 */
import * as codes from '#src/constants/serverCodes';
import { FIRST_LOOKS } from '#src/gamedata/character/FIRST_LOOKS';
import * as packets from '#src/net/packets/world/characters';
import type { Accounts } from '../Accounts';
import type { Character } from '../Character';
import { makeCharacter, makeReady } from '../makeCharacter';
import { serve } from '../PacketServer';
import type { Citizen } from './Citizen';

const MOST_CHARACTERS = 5;
const DELETION_MS = 24 * 3600_000;

/** The account's characters. A choice among them leads on to the zone server. */
export function characters(accounts: Accounts, zonePort: () => number, arrive: (citizen: Citizen) => void) {
  return [
    serve(packets.characterList, (citizen: Citizen) => {
      const { account } = citizen;
      // A deleteAt of 0 means not marked. Whoever is overdue is dropped here, and until then still
      // counts towards MOST_CHARACTERS.
      account.characters = account.characters.filter(({ deleteAt }) => deleteAt === 0 || deleteAt > Date.now());
      // Copies, so that remainTime does not end up on the stored characters.
      const list = account.characters.map((character) => ({ ...character, remainTime: secondsLeft(character) }));
      citizen.push(packets.characterListReply, { characters: list });
    }),

    serve(packets.createCharacter, (citizen: Citizen, { name, gender, face, hairStyle }) => {
      const { characters } = citizen.account;
      const isOffered =
        FIRST_LOOKS.gender.includes(gender) &&
        FIRST_LOOKS.face.includes(face) &&
        FIRST_LOOKS.hairStyle.includes(hairStyle);
      // Name and number are judged before the looks, so a taken name with a wrong face is reported
      // as a duplicate.
      const result =
        refusal(name, characters.length) ?? (isOffered ? codes.RESULT_CREATE_CHAR_OK : codes.RESULT_CREATE_CHAR_FAILED);
      // The newest comes first: that is the one whom the client selects, and whom Start should lead in.
      if (result === codes.RESULT_CREATE_CHAR_OK)
        characters.unshift(makeReady(makeCharacter(name, gender, face, hairStyle)));
      citizen.push(packets.createCharacterReply, { result });
    }),

    serve(packets.deleteCharacter, (citizen: Citizen, { name, doDelete }) => {
      const character = find(citizen, name);
      if (!character) return;
      // A second request with doDelete unset takes the mark away again. Marking anew starts the
      // full 24 hours over.
      character.deleteAt = doDelete ? Date.now() + DELETION_MS : 0;
      citizen.push(packets.deleteCharacterReply, { remainTime: secondsLeft(character), name: character.name });
    }),

    serve(packets.selectCharacter, (citizen: Citizen, { name }) => {
      const character = find(citizen, name);
      // The choice holds for the whole connection: a second one is ignored, so no further ticket
      // is issued.
      if (!character || citizen.character) return;
      citizen.character = character;
      citizen.push(packets.selectCharacterReply, {
        gamePort: zonePort(),
        transferKey1: accounts.issueTicket(citizen.account, character),
        gameIp: '127.0.0.1',
      });
      arrive(citizen);
    }),
  ];

  function refusal(name: string, count: number): number | undefined {
    // Two to twenty letters or digits of plain ASCII, so 'A' and 'Jo Ann' are refused.
    if (!/^[a-z0-9]{2,20}$/i.test(name)) return codes.RESULT_CREATE_CHAR_INVALID_NAME;
    if (accounts.hasCharacter(name)) return codes.RESULT_CREATE_CHAR_DUP_NAME;
    if (count >= MOST_CHARACTERS) return codes.RESULT_CREATE_CHAR_NO_MORE_SLOT;
  }
}

/**
 * Compares the exact spelling, and only within the citizen's own account.
 */
function find({ account }: Citizen, name: string): Character | undefined {
  return account.characters.find((character) => character.name === name);
}

function secondsLeft({ deleteAt }: Character): number {
  // Rounded up, so 1 ms left still counts as 1 second; 0 stands for unmarked or overdue.
  return deleteAt === 0 ? 0 : Math.max(0, Math.ceil((deleteAt - Date.now()) / 1000));
}
