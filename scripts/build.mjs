// Makes the builds that the journeys use, or those named: node scripts/build.mjs cloud.
import { BUILDS, makeBuild } from "./builds.mjs";

const all = Object.keys(BUILDS);
const asked = process.argv.length > 2 ? process.argv.slice(2) : all;
const unknown = asked.find((name) => !all.includes(name));
if (unknown) console.error(`There is no build "${unknown}", only ${all.join(", ")}.`);
process.exit(!unknown && asked.every(makeBuild) ? 0 : 1);
