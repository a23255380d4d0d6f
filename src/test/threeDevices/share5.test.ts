import { tellStories } from "./stories";

await tellStories(4);
