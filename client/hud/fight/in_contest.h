#pragma once  // To know whether the player has no time for anything else: IsInContest, against others or in a duel; IsAtABoss

bool IsInContest();
bool IsAtABoss();  // he fights one that still lives
