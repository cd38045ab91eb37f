#pragma once  // To know how often the great beasts of a page of the lairs leave the player something in a day: FindsToday

namespace FindsToday {
int Allowed(int page);  // after how many victories they leave him nothing more; 0: there is no end to it
}  // namespace FindsToday
