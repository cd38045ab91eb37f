// Selling items of other containers than the bag.
#include "things/bag_requests.h"

#include "properties/role.h"
#include "tests/sandbox/played.h"

// The player sells two pieces that are worn, the second one four seconds after the first. The answers take six seconds.
TEST_F(PlayedTest, EachPieceIsSoldHoweverSlowTheConnectionIs) {
  constexpr int worn = 1, hat = 20000102, trousers = 20000105;
  for (int piece : {hat, trousers}) Say("wear " + std::to_string(piece));
  Until([] { return Bag(worn)->GetViewObjectByID(hat) && Bag(worn)->GetViewObjectByID(trousers); });
  const auto frames = [&](double seconds) {
    for (double end = FrameClock::RealNow() + seconds; FrameClock::RealNow() < end;) client.Frame();
  };
  Say("delay 6000");
  frames(7);  // the server believes that the client knows these pieces
  BagRequests::Sell(Bag(worn)->GetViewObjectByID(hat));
  frames(4);
  BagRequests::Sell(Bag(worn)->GetViewObjectByID(trousers));
  frames(20);
  With([](sandbox::Player& p) {
    for (int piece : {hat, trousers})
      for (auto& [number, view] : p.Views()) EXPECT_EQ(view->Count(piece), 0) << piece << " is in container " << number;
  });
}
