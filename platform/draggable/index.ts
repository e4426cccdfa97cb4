export { Draggable, type DragEvent, type DraggableHandle, type DraggableProps } from './Draggable';
export { FloatingArea } from './FloatingArea';
export type { SnapPoint } from './snapping';
