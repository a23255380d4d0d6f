import type { Camera, OpenCamera } from "./device";

const REAR_CAMERA: MediaStreamConstraints = {
  video: { facingMode: { ideal: "environment" }, width: { ideal: 1280 }, height: { ideal: 720 } },
  audio: false,
};

export const browserCamera: Camera = {
  get available() {
    return Boolean(navigator.mediaDevices);
  },

  async permission() {
    try {
      return (await navigator.permissions.query({ name: "camera" })).state;
    } catch {
      return "unknown";
    }
  },

  async open(signal) {
    try {
      const stream = await navigator.mediaDevices.getUserMedia(REAR_CAMERA);
      const camera = openCamera(stream);
      if (!signal?.aborted) return { ok: true, camera };
      camera.stop();
      return { ok: false, error: "stopped" };
    } catch (error) {
      const refused = error instanceof DOMException && ["NotAllowedError", "SecurityError"].includes(error.name);
      return { ok: false, error: refused ? "refused" : "missing" };
    }
  },
};

function openCamera(stream: MediaStream): OpenCamera {
  const [track] = stream.getVideoTracks();
  return {
    stream,
    hasTorch: "torch" in (track?.getCapabilities?.() ?? {}),
    async setTorch(on) {
      try {
        await track.applyConstraints({ advanced: [{ torch: on } as MediaTrackConstraintSet] });
        return true;
      } catch {
        return false;
      }
    },
    stop: () => stream.getTracks().forEach((one) => one.stop()),
  };
}
