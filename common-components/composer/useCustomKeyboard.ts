import { useEffect, useState } from 'react';
import { useKeyboardHeight } from 'platform/keyboard';
import { onBack } from 'platform/navigation';

/** The phone's keyboard takes this long to come up, in ms. A desktop has none. */
const LONGEST_RISE = 500;

/** Which keyboard of its own a composer shows. */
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
    const back = onBack(() => {
      close();
      return true;
    });
    return () => back.remove();
  }, [isOpen, close]);

  /** Stays until the phone's keyboard is there, or the bar above would fall and rise again. */
  const giveWay = () => setGivingWay(isOpen);
  return { name, open, close, giveWay };
}
