/** Value types, logging and utilities. */
import '../types/Int64';
import '../types/Color4';
import './debug/DebugLogger';
import './debug/logChannels';
import './BinaryReader';
import './EventEmitter';
import './StrToHashKey';
import './Font';
import './MultiWait';
import './normalizePath';
import './slerp1d';
import './debug/enumToName';
import './debug/debugValidateProps';
import './debug/VIRTUAL_FUNC';
