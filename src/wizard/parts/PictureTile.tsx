import { type ChangeEvent, type ReactNode, useId, useRef } from "react";
import { Btn } from "@/kit/Btn";

interface PictureTileProps {
  caption: string;
  hint?: string;
  /** The words on its two buttons. */
  chooseText: string;
  removeText: string;
  /** Stands for the picture while there is none. */
  icon: ReactNode;
  image: string;
  busy: boolean;
  error: string | false;
  onChoose: (file: File) => void;
  onRemove: () => void;
}

/** A picture to choose, to change and to take away again. Its whole frame opens the file picker. */
export function PictureTile(props: PictureTileProps) {
  const { caption, hint, chooseText, removeText, icon, image, busy, error, onChoose, onRemove } = props;
  const id = useId();
  const picker = useRef<HTMLInputElement>(null);

  const choose = ({ target }: ChangeEvent<HTMLInputElement>) => {
    const file = target.files?.[0];
    // The same file can be chosen again after it was removed.
    target.value = "";
    if (file) onChoose(file);
  };
  const remove = () => {
    onRemove();
    picker.current?.focus();
  };

  return (
    <fieldset className="field wiz-picture" aria-labelledby={`${id}caption`}>
      <label className="picture" htmlFor={id} data-filled={image !== ""}>
        {image ? <img src={image} alt="" /> : icon}
      </label>
      <b id={`${id}caption`}>{caption}</b>
      {hint && <span className="small">{hint}</span>}
      <div className="flex flex-wrap gap-1">
        <label className="btn btn-ghost" aria-busy={busy}>
          {chooseText}
          <input
            ref={picker}
            id={id}
            type="file"
            className="sr"
            accept="image/png,image/jpeg,image/webp"
            onChange={choose}
          />
        </label>
        {image && (
          <Btn tone="quiet" onClick={remove}>
            {removeText}
          </Btn>
        )}
      </div>
      {error && (
        <p className="error" role="alert">
          {error}
        </p>
      )}
    </fieldset>
  );
}
