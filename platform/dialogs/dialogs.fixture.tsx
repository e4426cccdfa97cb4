/*
 * Registers two screens for the browser tests and puts the dialog functions on the global object,
 * where code evaluated in the page can call them. The dates picked on one screen collect in an
 * array that is exposed the same way.
 */
import { useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { Navigation } from '../navigation';
import '../navigation/navigation.fixture';
import { DatePicker } from './DatePicker';
import { actionSheet, alert } from './index';
import { ModalWindow } from './ModalWindow';

const dates: string[] = [];

function Birthday() {
  // Months count from 0, so 28 February 1991 becomes "28-2-1991".
  const pick = (date: Date) => void dates.push(`${date.getDate()}-${date.getMonth() + 1}-${date.getFullYear()}`);
  return (
    <View style={{ flex: 1, padding: 24 }}>
      <Text>Ngày sinh</Text>
      <DatePicker value={new Date(1990, 0, 5)} maximum={new Date(2008, 0, 1)} onChange={pick} />
    </View>
  );
}

function WindowPage() {
  // Open from the start, so pushing the screen is enough to show the window.
  const [isOpen, setIsOpen] = useState(true);
  return (
    <View style={{ flex: 1, padding: 24 }}>
      <Text>Tin nhắn mới</Text>
      <ModalWindow visible={isOpen} animation="slide" onRequestClose={() => setIsOpen(false)}>
        <View style={{ flex: 1, justifyContent: 'space-between' }}>
          <Text style={{ padding: 24 }}>Chọn liên hệ</Text>
          <TextInput testID="field" style={{ height: 40 }} />
        </View>
      </ModalWindow>
    </View>
  );
}

Navigation.registerComponent('Birthday', () => Birthday);
Navigation.registerComponent('WindowPage', () => WindowPage);

const phone = { actionSheet, alert, dates };

declare global {
  var dialogsFixture: typeof phone;
}

globalThis.dialogsFixture = phone;
