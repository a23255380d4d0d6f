import { tellStories } from "./stories";

await tellStories(7);
