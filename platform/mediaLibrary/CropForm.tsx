import { useState } from 'react';
import Cropper, { type Area } from 'react-easy-crop';
import './cropForm.css';

export interface CropLabels {
  title: string;
  cancel: string;
  done: string;
}

interface CropFormProps {
  /** URL of the picture. */
  picture: string;
  isRound: boolean;
  labels: CropLabels;
  onClose(): void;
  /** Called with the chosen square, in pixels of the picture. */
  onDone(area: Area): void;
}

/** It can also be moved with arrow keys. */
const FRAME = { role: 'group', 'aria-labelledby': 'crop-title' };

/** One finger moves the picture and two fingers zoom it, below a fixed frame. */
export function CropForm({ picture, isRound, labels, onClose, onDone }: CropFormProps) {
  const [place, setPlace] = useState({ x: 0, y: 0 });
  const [zoom, setZoom] = useState(1);
  const [area, setArea] = useState<Area>();
  return (
    <>
      <header>
        <button type="button" onClick={onClose}>
          {labels.cancel}
        </button>
        <h1 id="crop-title">{labels.title}</h1>
        <button type="button" disabled={!area} onClick={() => onDone(area!)}>
          {labels.done}
        </button>
      </header>
      <main>
        <Cropper
          image={picture}
          cropperProps={FRAME}
          aspect={1}
          cropShape={isRound ? 'round' : 'rect'}
          showGrid={!isRound}
          crop={place}
          zoom={zoom}
          onCropChange={setPlace}
          onZoomChange={setZoom}
          onCropAreaChange={(_share, pixels) => setArea(pixels)}
        />
      </main>
    </>
  );
}
