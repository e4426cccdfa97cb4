const UNITS = [
  { size: 1_000_000_000, letter: 'B' },
  { size: 1_000_000, letter: 'M' },
  { size: 1_000, letter: 'K' },
];

/** No real count is that large. */
const LARGEST = 1_000_000_000_000;

/** For example 999, 1K, 15.3K or 2M, with at most one decimal. */
export function shortenNumber(value: number | null | undefined): string {
  if (!value) return '0';
  const sign = value < 0 ? '-' : '';
  const magnitude = Math.abs(value);
  if (magnitude >= LARGEST) return `${sign}999B+`;
  const unit = UNITS.find(({ size }) => magnitude >= size);
  return unit ? `${sign}${Math.round(magnitude / (unit.size / 10)) / 10}${unit.letter}` : `${sign}${magnitude}`;
}

/** The text of a badge: empty without a number above 0, "9+" for numbers above 9. */
export function shortenNumberWithPlusIndicator(value: number | null | undefined): string {
  if (!value || !(value > 0)) return '';
  return value > 9 ? '9+' : String(value);
}

/** For example 1,234,567. */
export function numberToDecimal(value: number | null | undefined): string {
  if (value && Math.abs(value) >= LARGEST) return shortenNumber(value);
  return String(value ?? null).replace(/\d(?=(?:\d{3})+(?!\d))/g, '$&,');
}

export function toDegree(value: number | null | undefined): string {
  return `${value ?? 0}°`;
}

export function roundSize<Size extends number | null | undefined>(value: Size): Size | number {
  return value ? Math.round(value) : value;
}
