import type { BizStore } from "@/store/createBiz";

/**
 * Who works in which business now; null without an open business or an account. After every wait, `lasts` is asked:
 * else one business's dues would go out under another's link.
 */
export function sittingOf(biz: BizStore) {
  const { activeBizId: bizId, session, user, locked } = biz.getState();
  if (!bizId || !user || locked) return null;
  const lasts = () => {
    const now = biz.getState();
    return now.activeBizId === bizId && now.session === session && now.user?.uid === user.uid && !now.locked;
  };
  return { bizId, lasts };
}
