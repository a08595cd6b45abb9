import type { Gpu } from '../Gpu';
import { CLEAR, HALVE, PROGRAMS } from './Programs';

/** Rejects if the device's compiler refuses a program: all that it draws would be missing from the picture. */
export async function checkPrograms(gpu: Gpu): Promise<void> {
  const all = [...PROGRAMS, { label: 'clear', source: CLEAR }, { label: 'halve', source: HALVE }];
  gpu.device.pushErrorScope('validation');
  const reports = await Promise.all(all.map(({ source }) => gpu.moduleFor(source).getCompilationInfo()));
  const rejection = await gpu.device.popErrorScope();
  reports.forEach(({ messages }, i) => {
    const error = messages.find(({ type }) => type === 'error');
    if (error) throw new Error(`program ${all[i].label} does not compile here: ${error.message}`);
  });
  if (rejection) throw new Error(`programs rejected: ${rejection.message}`);
}
