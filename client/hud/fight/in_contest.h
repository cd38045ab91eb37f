#pragma once  // To know whether the player has no time for anything else: IsInContest, against others or in a duel; IsInAFight; IsAtABoss

bool IsInContest();
bool IsInAFight();  // somebody is after him, or was a moment ago
bool IsAtABoss();  // he fights one that still lives
