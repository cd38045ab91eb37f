#pragma once

// Some items wake a companion. If that companion is already awake, asks whether to feed it with the item instead.
// Returns true if it has asked.
bool OfferToCompanion(int item);
