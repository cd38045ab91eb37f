#pragma once  // To ask first where gold pays what is priced in bound gold: PayAsking
#include <functional>

#include "things/things.h"

// Where there is too little bound gold, gold pays; but nobody's gold goes before he has said so.
//
//   PayAsking(this, [this] { return Cost(); }, [this] { Send(BringBack{activity}); });
//
// `cost` is what would be taken now, from the purses that would pay it, or nothing when it can't be bought any more.
// Without gold in it `pay` is called at once. Once bound gold has come the question ends, and the new price is there to
// be read; when it is another amount he is asked again.
void PayAsking(const Ref<Object>& owner, const std::function<Things()>& cost, const std::function<void()>& pay);
