#pragma once

// Some things wake a companion. Whoever has that one already may feed it with more of them: true when the player is
// asked whether he wants to.
bool OfferToCompanion(int item);
