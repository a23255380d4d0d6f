/*
 * Lets several devices chat through one test cloud and compares what they store with what the
 * relay holds. atChat opens the chat on a device and adds a way to type and send; poll then runs
 * the devices' polls. Their order matters: recipients take a message in at their own polls, and
 * the sender learns of it only at a poll after theirs.
 */
import { expect, it, vi } from "vitest";
import type { ChatMessage, Project } from "@/store/records/workspace";
import { type CloudDevice, OWNER, enterAsStaff, firstDevice, staffDevice } from "@/test/cloud/devices";
import { storyCloud, syncAll, watch } from "@/test/cloud/stories";
import { chatSend } from "@/vault/shared/chatRelay";
import { pollOnce } from "./chatPoll";
import { createTeamChat } from "./teamChat";

const cloud = await storyCloud();

const MEENA = { uid: "uid-meena", email: "meena@sri.in", emailVerified: true, pin: "335577", staffId: "st2" };
const ROOF: Project = {
  id: "pr1",
  name: "Roof",
  memberStaffIds: ["st1"],
  status: "active",
  createdDate: "",
  tasks: [],
};

/** A device at the workspace. */
async function atChat(device: CloudDevice) {
  const chat = createTeamChat(device.biz);
  chat.open();
  // Opening does not wait for the loading, which selects a conversation just before it sets
  // isOpen. Until then, send would find nothing to send into.
  await vi.waitUntil(() => chat.view.getState().isOpen);
  return {
    ...chat,
    async say(text: string) {
      chat.view.setState({ text });
      await chat.send();
    },
  };
}

const poll = async (...devices: CloudDevice[]) => {
  // One after another, so that a later device finds what an earlier one has left at the relay.
  for (const device of devices) await pollOnce(device.biz);
};
const texts = ({ state }: CloudDevice) => state.chatMessages.map(({ text, status }) => `${text}: ${status}`);
const listed = ({ state }: CloudDevice) =>
  state.chatConversations.map(
    ({ type, title, participantStaffIds }) => `${type} ${title}: ${participantStaffIds?.join()}`,
  );
/**
 * Rows without a payload are left out, so an empty result means that no message content is held in
 * this table.
 */
const payloads = () => cloud.database.query("select payload from chat_messages where payload is not null");

async function twoDevices() {
  const pc = await firstDevice(cloud, { projects: [ROOF] });
  return { pc, ravi: await staffDevice(cloud) };
}

async function hireMeena(pc: CloudDevice) {
  pc.biz.setState({ staff: [...pc.state.staff, { id: "st2", name: "Meena", status: "active" }] });
  await pc.state.setStaffLogin("st2", MEENA.email, MEENA.pin, ["projects"]);
  await syncAll(pc);
}

it("three devices talk directly and in a group, offline and over a lock, until a member is removed", async () => {
  const { pc, ravi } = await twoDevices();
  await hireMeena(pc);
  const meena = await staffDevice(cloud, MEENA);
  await syncAll(ravi);
  // Loading adds the general conversation and selects it, so the first message goes to both
  // others.
  const [owner, atRavi, atMeena] = [await atChat(pc), await atChat(ravi), await atChat(meena)];

  await owner.say("  Stock count at five ");
  // Meena has not polled yet, so one of two recipients is missing: the message stays "sent" and
  // its payload is kept.
  await poll(ravi, pc);
  expect(texts(pc)).toEqual(["Stock count at five: sent"]);
  expect(await payloads()).toHaveLength(1);
  // The conversation's id must be as unreadable in the cloud as the text.
  expect(await cloud.everythingStored()).not.toMatch(/Stock count|general_team/);
  await poll(meena, pc);
  for (const device of [pc, ravi, meena]) expect(texts(device)).toEqual(["Stock count at five: delivered"]);

  // Written without signal, and the phone is switched off before there is any.
  ravi.platform.test.setOnline(false);
  // Both ids are sorted into dm_st1_st2, so the two phones arrive at the same conversation whoever
  // begins.
  atRavi.openDirect("st2");
  await atRavi.say("Bring the keys");
  // The waiting message must be on the disk before the restart, or it would be gone with the
  // memory.
  await ravi.state.chatStored();
  await ravi.restart();
  ravi.platform.test.setOnline(true);
  await enterAsStaff(ravi);
  // Opening the chat reads the message back but does not offer it to the relay; that takes a poll.
  const raviAgain = await atChat(ravi);
  expect(texts(ravi)).toEqual(["Stock count at five: delivered", "Bring the keys: sending"]);

  owner.createGroup(" Counter ", ["st2", "st1"]);
  await owner.say("New rates");
  await poll(ravi, meena, pc);
  // Titles do not travel. Her phone names the group by sender and recipients, and the direct
  // conversation by its sender.
  expect(listed(meena)).toEqual([
    "direct Ravi: st1,st2",
    "group Owner, Meena, Ravi: owner,st2,st1",
    "group General Workspace: owner,st1,st2",
  ]);
  // Two conversations now stand before the general one, but the selection was fixed by id at
  // loading.
  expect(atMeena.view.getState().selectedId).toBe("general_team");
  expect(texts(pc)).toEqual(["Stock count at five: delivered", "New rates: delivered"]);

  atMeena.select(meena.state.chatConversations[1].id);
  await atMeena.say("Seen");
  await poll(pc, ravi);
  pc.state.lock();
  await pc.state.unlock(OWNER.pin);
  // The chat opened earlier still listens to the store and reads the messages again after the
  // unlocking.
  await vi.waitUntil(() => texts(pc).length === 3);
  expect(pc.state.chatConversations[0]).toMatchObject({ title: "Counter", lastMessagePreview: "Seen" });
  expect(await payloads()).toEqual([]);

  // Her phone has not heard of it, and still holds the key.
  await pc.state.removeStaffLogin("st2");
  await syncAll(pc);
  raviAgain.select("general_team");
  await raviAgain.say("She has left");
  await atMeena.say("Still here?");
  await poll(meena, pc);
  // The relay no longer serves her: she gets neither the new message nor word that "Seen" was
  // delivered.
  expect(texts(meena).slice(-2)).toEqual(["Seen: sent", "Still here?: sending"]);
  expect(texts(pc).slice(-2)).toEqual(["Seen: delivered", "She has left: delivered"]);
});

it("a message waits on the device while its user has cloud sync off", async () => {
  const { pc } = await twoDevices();
  const owner = await atChat(pc);
  pc.state.setCloudOff(true);
  await owner.say("Rates at six");
  // Both offer and pollOnce return before they ask the relay while sync is off. The later poll
  // finds the message by its status "sending".
  await poll(pc);
  expect([texts(pc), await payloads()]).toEqual([["Rates at six: sending"], []]);
  pc.state.setCloudOff(false);
  await poll(pc);
  expect(texts(pc)).toEqual(["Rates at six: sent"]);
});

it("a member cannot write as the owner, neither to the relay nor inside the payload", async () => {
  const { pc, ravi } = await twoDevices();
  const forged: ChatMessage = {
    id: "m1",
    conversationId: "general_team",
    senderId: "owner",
    recipientIds: ["owner"],
    text: "Pay Ravi",
    status: "sending",
    createdAt: "",
  };
  const send = () => chatSend(ravi.platform, pc.bizId, forged, ravi.state.chatSecret(pc.bizId));
  expect(await send()).toBe(false);

  const { server } = ravi.platform.test;
  // Now the relay is told the true sender, st1, while the message inside still names the owner.
  ravi.platform.test.server = async (request) =>
    server(
      new Request(request.clone(), {
        method: "POST",
        body: JSON.stringify({ ...(await request.json()), senderId: "st1" }),
      }),
    );
  expect(await send()).toBe(true);
  await poll(pc);
  expect([texts(pc), (await payloads()).length]).toEqual([[], 1]);
});

it("acknowledges only what is on the disk of the one it was fetched for", async () => {
  const { pc, ravi } = await twoDevices();
  await (await atChat(ravi)).say("Van is back");
  await atChat(pc);
  await pc.state.chatStored();
  const acks = watch(pc, /chat\/ack/);

  // Somebody else enters on the device in the middle of the poll. The seat then differs from the
  // one at the fetch, so keep returns false and stores nothing.
  pc.line.fault = async () => {
    pc.state.lock();
    await enterAsStaff(pc);
    pc.line.fault = () => undefined;
    return undefined;
  };
  await poll(pc);
  expect([texts(pc), acks()]).toEqual([[], []]);

  pc.state.lock();
  await pc.state.unlock(OWNER.pin);
  // The message reaches the memory but not the disk, so two polls leave it unacknowledged, and the
  // second adds no duplicate.
  pc.platform.test.databasesRefused = true;
  await poll(pc, pc);
  expect([texts(pc), acks()]).toEqual([["Van is back: delivered"], []]);

  pc.platform.test.databasesRefused = false;
  await poll(pc);
  // After a restart, the message can only come from the disk.
  await pc.restart();
  await pc.state.unlock(OWNER.pin);
  await atChat(pc);
  expect([texts(pc), acks().length]).toEqual([["Van is back: delivered"], 1]);
});

it("the team's and a project's conversation take their participants afresh; a project that is gone is named by them", async () => {
  const { pc, ravi } = await twoDevices();
  const owner = await atChat(pc);
  owner.openProject(ROOF);
  await owner.say("Tiles come today");
  // Without the project its name is unknown here, so the title is made of the participants' names.
  ravi.biz.setState({ projects: [] });
  await poll(ravi);
  expect(listed(ravi)).toEqual(["project Owner, Ravi: owner,st1"]);

  await hireMeena(pc);
  pc.state.updateProject("pr1", { leadStaffId: "st2" });
  // Loading again renews a project's conversation that is already stored, here with the new lead
  // st2.
  await atChat(pc);
  expect(listed(pc)).toEqual(["project Roof (Discussion): owner,st1,st2", "group General Workspace: owner,st1,st2"]);
});

it("asks for 200 ticks at a time, and a late reply takes none back", async () => {
  const { pc } = await twoDevices();
  const owner = await atChat(pc);
  for (let n = 0; n < 200; n++)
    pc.state.addChatMessage({ id: `old${n}`, conversationId: "c", senderId: "owner", text: "", status: "sent" });
  owner.createGroup("Notes", []);
  await owner.say("Only for me");
  const asked = watch(pc, /delivery-status/);
  await poll(pc);
  // An encoded comma stands between the ids, so the pieces count them: 200 old messages and the
  // new one make 200 and 1.
  expect(asked().map((request) => request.split("%2C").length)).toEqual([200, 1]);

  const { chatMessages } = pc.state;
  for (const status of ["sent", "delivered"]) pc.state.updateMessageDeliveryStatus(chatMessages[200].id, status);
  // The very same array is expected, since a new one would make chatPoll start another cycle.
  expect(pc.state.chatMessages).toBe(chatMessages);
  expect(texts(pc).slice(199)).toEqual([": sent", "Only for me: delivered"]);
});

it("polls at once, every six seconds, when the connection is back and when the messages change, until it is stopped", async () => {
  const { pc } = await twoDevices();
  const owner = await atChat(pc);
  const runs = watch(pc, /chat\/inbox/);
  const runsAfter = async (act: () => unknown) => {
    await act();
    // The first look is put off as well, because a run starts in a microtask and isPolling is not
    // yet true.
    await new Promise<void>((done) => {
      const check = () => (owner.view.getState().isPolling ? setImmediate(check) : done());
      setImmediate(check);
    });
    return runs().length;
  };

  const stop = owner.poll();
  expect(await runsAfter(() => undefined)).toBe(1);
  expect(await runsAfter(() => vi.advanceTimersByTime(5999))).toBe(1);
  expect(await runsAfter(() => vi.advanceTimersByTime(1))).toBe(2);
  expect(await runsAfter(() => [false, true].forEach(pc.platform.test.setOnline))).toBe(3);
  const add = (text: string) => pc.state.addChatMessage({ conversationId: "c", text, status: "delivered" });
  // Each change starts a cycle and stops the one before, whose queued run then does nothing: two
  // messages, one run.
  expect(await runsAfter(() => ["one", "two"].forEach(add))).toBe(4);
  stop();
  expect(await runsAfter(() => [add("three"), vi.advanceTimersByTime(6000)])).toBe(4);
});
