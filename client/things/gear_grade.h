#pragma once  // To know whether a piece of equipment makes the player stronger than what he wears: WouldStrengthen, GradeOf, GradeAsWorn
#include "net/net_object.h"

// Arrows in bags, red points, offers and cards ask here, so that they say the same.

// How good a piece is, as it lies there: 0 once it has run out. One that isn't his yet counts as a new one of its kind.
int GradeOf(const Ref<NetObject>& piece);
// The same with all that has been put into it, and goes with it: the smithy's work, washed lines, gems.
int GradeWithItsWork(const Ref<NetObject>& piece);
int GradeAsWorn(const Ref<NetObject>& worn);  // with what its suit gives as well, which would end without it
// Of weapons the best one counts, whichever he holds.
bool WouldStrengthen(const Ref<NetObject>& piece);
// What the green arrow says: it is made for him, and would strengthen him; one that is lent only in place of another.
bool IsBetterThanWorn(const Ref<NetObject>& thing);
bool HasAsGoodUnworn(const Ref<NetObject>& piece);  // another that he could wear there lies in his bag, or beside it
Ref<NetObject> BetterInBag(const Ref<NetObject>& worn);  // that he could wear in its place now; none: there is none

// How much more a piece gives since it was refined and its soul was cast: 0.1 is 10 % more. That of weapons serves all
// of them, and makes none of them better than another.
double SmithyShareOf(const Ref<NetObject>& piece);
