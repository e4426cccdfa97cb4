import { useEffect, useState } from 'react';
import { useKeyboardHeight } from 'platform/keyboard';
import { addPopup } from 'platform/navigation';

/** Time for the phone's keyboard to open, in ms. Computers have none. */
const LONGEST_RISE = 500;

/** The custom keyboard that a composer shows. */
export function useCustomKeyboard() {
  const [name, setName] = useState<string | null>(null);
  const [isGivingWay, setGivingWay] = useState(false);
  const [close] = useState(() => () => {
    setName(null);
    setGivingWay(false);
  });

  function open(keyboard: string): void {
    setName(keyboard);
    setGivingWay(false);
  }

  const isPhoneKeyboardShown = useKeyboardHeight() > 0;
  useEffect(() => {
    if (!isGivingWay) return undefined;
    const timer = setTimeout(close, isPhoneKeyboardShown ? 0 : LONGEST_RISE);
    return () => clearTimeout(timer);
  }, [isGivingWay, isPhoneKeyboardShown, close]);

  const isOpen = name !== null;
  useEffect(() => {
    if (!isOpen) return undefined;
    return addPopup(close);
  }, [isOpen, close]);

  /** Keeps it open until the phone's keyboard has appeared. Otherwise the bar above would move down and up again. */
  const giveWay = () => setGivingWay(isOpen);
  return { name, open, close, giveWay };
}
