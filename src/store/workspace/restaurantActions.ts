import type { Slice } from "../slice";

export interface RestaurantActions {}

export const restaurantActions = (_: Slice): RestaurantActions => ({});
