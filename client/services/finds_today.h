#pragma once  // To know after how many victories a day bosses drop nothing more: FindsToday

namespace FindsToday {
int Allowed(int page);  // the daily victories with drops for a page of the boss list; 0: no limit
}  // namespace FindsToday
