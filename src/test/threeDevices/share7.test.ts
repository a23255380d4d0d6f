import { tellStories } from "./stories";

await tellStories(6);
