import { sha1 as digest } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** The SHA-1 digest of a text, as 40 lower-case hexadecimal digits. */
export const sha1 = (text: string): string => bytesToHex(digest(utf8ToBytes(text)));
