/*
 * Joins the route groups into one app over one set of services. Each request passes the CORS and
 * saving steps, then its route, and the kept lists are written before the reply is handed back.
 */
import { Hono } from "hono";
import { cors } from "hono/cors";
import { notFound, replyToFailure } from "../api/http/refusal.ts";
import { assistantRoutes } from "./assistant/routes.ts";
import { connectRoutes, type Site } from "./connect.ts";
import { feedbackRoutes } from "./feedback.ts";
import { newsRoutes } from "./news.ts";
import { createServices, type Place } from "./services.ts";
import { sendEmailRoutes, type KeptMail } from "./sendEmail.ts";
import { templateRoutes } from "./templates.ts";

/** The stand-in of the maker's website, but for its port. What it keeps lies open, for tests to look at. */
export function createWebsite(place: Place) {
  const services = createServices(place);
  const sites = services.keep<Site>("sites");
  const mails = services.keep<KeptMail>("mails");
  const { routes: assistant, bot } = assistantRoutes();

  const app = new Hono()
    .use(cors({ allowHeaders: ["authorization", "content-type"], maxAge: 7200 }))
    .use(async (c, next) => {
      // Hono turns an error thrown by a route into a reply before this returns, so the header and
      // the save also follow refused requests. This step must stay registered ahead of the routes
      // to cover them.
      await next();
      c.res.headers.set("cache-control", "no-store");
      services.save();
    })
    .route("/", feedbackRoutes(services))
    .route("/templates", templateRoutes())
    .route("/api", assistant)
    .route("/api/connect", connectRoutes(services, sites))
    .route("/api/news", newsRoutes())
    .route("/api/send-email", sendEmailRoutes(services, mails));
  app.notFound(() => replyToFailure(notFound())).onError(replyToFailure);

  // These are the same arrays that the routes use and save writes, so entries a test adds in place
  // take effect at once.
  return { fetch: async (request: Request) => app.fetch(request), bot, sites, mails };
}
