#pragma once  // To know whether the player has no time for anything else: IsInContest, where an event comes to its end; IsInAFight; FightsForLife; FightsByItself

bool IsInContest();
bool IsInAFight();  // somebody is after him, or was a moment ago
bool AreFoesNear();  // who see him before he has read a window
bool FightsByItself();  // his hero does, for hours perhaps: no window may open that waits for him
bool IsAtABoss();  // he fights one that still lives
bool FightsForLife();  // in a contest or at a boss: what the main screen has for leisure steps aside
