/*
 * Captures the files that `newContact` would save and compares their names and card text.
 */
import { expect, test, vi } from 'vitest';
import { newContact } from './phoneBook';
import { saveFile } from './saveFile';

vi.mock('./saveFile', () => ({ saveFile: vi.fn() }));

test('creates a contact card with the given data, and escapes special characters', async () => {
  // Unescaped, the semicolon would split the name field and the line break would start a second
  // TEL line.
  newContact({ givenName: 'Lê', middleName: 'Thị', familyName: 'Bé; Năm\r\nTEL:113', phoneNumber: '0912 345 678' });
  newContact({ phoneNumber: '1900/545' });
  const [[card, name], [, unnamed]] = vi.mocked(saveFile).mock.calls as [[Blob, string], [Blob, string]];
  // Each run of whitespace and characters unfit for file names becomes one space, so "1900/545"
  // gives "1900 545".
  expect([name, unnamed]).toEqual(['Lê Thị Bé; Năm TEL 113.vcf', '1900 545.vcf']);
  expect((await card.text()).split('\r\n')).toEqual([
    'BEGIN:VCARD',
    'VERSION:3.0',
    'N:Bé\\; Năm TEL:113;Lê;Thị;;',
    'FN:Lê Thị Bé\\; Năm TEL:113',
    'TEL;TYPE=CELL:0912 345 678',
    'END:VCARD',
    '',
  ]);
});
