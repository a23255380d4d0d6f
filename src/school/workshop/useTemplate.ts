import { useEffect, useState } from "react";
import { loadTemplate } from "@/store/profile/loadTemplate";
import { bundledTemplate, type BusinessTemplate } from "@/store/profile/templates";
import { platform, useBiz } from "@/store/useBiz";

/** The template of a workshop: the built-in one at once, the newest when it arrives. */
export function useTemplate(id: string): BusinessTemplate {
  const cloudOff = useBiz((state) => state.cloudOff);
  const [loaded, setLoaded] = useState<{ id: string; template: BusinessTemplate }>();

  useEffect(() => {
    let isWanted = true;
    void loadTemplate(platform, id, { cloudOff }).then((template) => isWanted && setLoaded({ id, template }));
    return () => void (isWanted = false);
  }, [id, cloudOff]);

  return loaded?.id === id ? loaded.template : bundledTemplate(id);
}
