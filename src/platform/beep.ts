/** Makes the short beep of a barcode scanner. Silent where the device has no sound. */
export function createBeep(): () => void {
  let audio: AudioContext | undefined;
  return () => {
    if (!globalThis.AudioContext) return;
    audio ??= new AudioContext();
    if (audio.state === "suspended") void audio.resume();

    const start = audio.currentTime;
    const tone = audio.createOscillator();
    const volume = audio.createGain();
    tone.type = "square";
    tone.frequency.value = 1046;
    volume.gain.setValueAtTime(0.0001, start);
    volume.gain.exponentialRampToValueAtTime(0.18, start + 0.01);
    volume.gain.exponentialRampToValueAtTime(0.0001, start + 0.13);
    tone.connect(volume).connect(audio.destination);
    tone.start(start);
    tone.stop(start + 0.14);
  };
}
