/** Stand-ins for what the server clients ask of a page: a transport that leads nowhere, and a few services. */
import '../../util/debug/logChannels';
import { RSocket } from '../transport/RSocket';

netConsole.enabled = false;
RSocket.transport ??= { name: 'nowhere', connect() {}, send() {}, end() {} };
const services = { DualClient: { isGuest: () => false }, MC: null, PartyData: { Member: class {} } };
Object.assign(globalThis, { ClanPhoto: globalThis.ClanPhoto ?? { setOwner() {} } }, services);
