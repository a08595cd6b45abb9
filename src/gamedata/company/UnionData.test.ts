/*
 * The recruiters are listed so that their houses come out ascending as 1, 3, 4, 5; NPC 1108
 * recruits nobody and gives 0.
 */
import { expect, test } from 'vitest';
import { UnionData } from './UnionData';

test('the houses that can be joined are those with a recruiter', () => {
  const joinable = [0, 1, 2, 3, 4, 5, 6, 7, 8].filter(UnionData.isJoinable);
  expect([1108, 1109, 1111, 1112, 1110].map(UnionData.getHouseForNpc)).toEqual([0, ...joinable]);
  expect([0, 2, 8].map(UnionData.getHouseName)).toEqual([null, 'Rezar Uvidero', null]);
});
