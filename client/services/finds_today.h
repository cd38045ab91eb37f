#pragma once  // To know whether the great beasts of a page of the lairs leave the player anything more today: FindsToday

namespace FindsToday {
int Allowed(int page);  // after how many victories they leave him nothing more; 0: there is no end to it
bool AreOver(int page);
}  // namespace FindsToday
