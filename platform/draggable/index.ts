export { Draggable, type DragEvent, type DraggableHandle, type DraggableProps } from './Draggable';
export type { SnapPoint } from './snapping';
