import type { Socket, SocketListener } from "@/platform/platform";
import { type Device, type TestWindow, refuseSocket } from "@/test/testDevice";

/** A socket of a test device's window. It breaks when the device goes offline or the window is gone. */
export function openTestSocket(device: Device, window: TestWindow, url: string, listener: SocketListener): Socket {
  if (!device.windows.has(window)) return { send() {}, close() {} };
  let isOver = false;
  const onClose = (code: number) => {
    if (!isOver && device.windows.has(window)) listener.onClose(code);
    isOver = true;
    window.onCut.delete(cut);
  };
  const cut = () => {
    onClose(1006);
    socket.close(1006);
  };
  const socket = (device.online ? device.sockets : refuseSocket)(url, {
    onOpen: () => isOver || listener.onOpen(),
    onMessage: (text) => isOver || listener.onMessage(text),
    onClose,
  });
  window.onCut.add(cut);
  return socket;
}
