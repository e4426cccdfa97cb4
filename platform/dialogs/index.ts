import type { ReactNode } from 'react';

export interface AlertButton {
  text: string;
  style?: 'cancel' | 'destructive' | 'default';
  onPress?(): void;
}

export interface Alert {
  title?: string;
  message?: string;
  buttons?: readonly AlertButton[];
  /** Whether back or a touch outside closes it. */
  cancelable?: boolean;
}

export interface ActionSheet {
  title?: string;
  message?: string;
  labels: readonly string[];
  destructiveButtonIndex?: number;
  cancelButtonIndex?: number;
}

export interface ModalWindowProps {
  visible: boolean;
  transparent?: boolean;
  animation?: 'none' | 'fade' | 'slide';
  onRequestClose?(): void;
  children?: ReactNode;
}

export interface DatePickerProps {
  value: Date;
  maximum?: Date;
  /** Without a date when the picker was dismissed. */
  onChange(date?: Date): void;
}

export declare function alert(alert: Alert): void;
export declare function actionSheet(sheet: ActionSheet): Promise<number | undefined>;
export declare function ModalWindow(props: ModalWindowProps): ReactNode;
export declare function DatePicker(props: DatePickerProps): ReactNode;
