// Support for keyboards and screen readers. Import this after the first screen has appeared.
import { closeOnEscape } from './escape';
import { guideFocus } from './focus';

guideFocus();
closeOnEscape();
