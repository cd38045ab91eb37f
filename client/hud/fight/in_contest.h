#pragma once  // To know whether the player fights others in a contest or a duel, and has no time for anything else: IsInContest

bool IsInContest();
