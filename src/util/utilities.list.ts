/** Value types, logging and utilities. */
import './Int64';
import '../types/Color4';
import './DebugLogger';
import './logChannels';
import './BinaryReader';
import './EventEmitter';
import './StrToHashKey';
import './Font';
import './MultiWait';
import './normalizePath';
import './slerp1d';
import './enumToName';
import './debugValidateProps';
import './VIRTUAL_FUNC';
