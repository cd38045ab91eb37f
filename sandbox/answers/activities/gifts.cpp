/*
 * Handles two separate kinds of gifts. Owed gifts are stored with the player, and the whole list
 * is sent again after each change. Gift codes are stored in the world, while each player keeps a
 * list of the codes already used.
 */
#include "records/activities.h"
#include "sandbox/answers/activities/activities.h"

namespace sandbox {

// Gifts that belong to no activity: what a player is owed, and gift codes, which work once for each player.

struct OwedGift {
  // 0 or 1. A taken gift stays in the list, so the client still hears of it.
  FIELD(int, taken);
  FIELD(std::string, reason);
  // Runs parallel to `counts`: both need the same length, because loops go by this one and use the
  // index for both.
  FIELD(std::vector<int>, things);
  FIELD(std::vector<int>, counts);
};
struct OwedGifts {
  FIELD(ById<OwedGift>, gifts);
};
struct GiftCode {
  FIELD(std::string, code);
  FIELD(int, thing);
  FIELD(int, count);
};
struct GiftCodes {
  FIELD(std::vector<GiftCode>, given);
};             // of the world
struct UsedGiftCodes {
  FIELD(std::vector<std::string>, codes);
};      // of a player

// Each gift becomes one text of ID, taken, reason and then pairs of item and count. Gift 3 with
// two of item 501 is "3-0-owed_gift-501-2".
static void TellGifts(Player& p) {
  WaitingGifts waiting;
  for (auto& [id, gift] : p.State<OwedGifts>().gifts) {
    std::string text = Format("{0}-{1}-{2}", {id, gift.taken, gift.reason});
    for (size_t i = 0; i < gift.things.size(); ++i) text += Format("-{0}-{1}", {gift.things[i], gift.counts[i]});
    waiting.gifts.push_back(text);
  }
  p.Send(waiting);
}

ANSWERS {
  On<AskForGifts>(TellGifts);
  On<TakeWaitingGift>([](Player& p, const TakeWaitingGift& wish) {
    auto& gifts = p.State<OwedGifts>().gifts;
    auto gift = gifts.find(wish.gift);
    // Checks and marks in one step, before anything is given, so a repeated request gets nothing.
    if (gift == gifts.end() || std::exchange(gift->second.taken, 1) == 1) return;
    for (size_t i = 0; i < gift->second.things.size(); ++i) Give(p, {{gift->second.things[i], gift->second.counts[i]}});
    TellGifts(p);
  });
  Word("owe THING [COUNT] [REASON]: puts a gift on the page of events, where the player can take it",
      [](Player& p, Args a) {
    auto& gifts = p.State<OwedGifts>().gifts;
    // One more than the highest ID: after 1, 2 and 5 comes 6.
    const int id = gifts.empty() ? 1 : gifts.rbegin()->first + 1;
    gifts[id] = {0, a.Count() > 2 ? a.Text(2) : "owed_gift", {a.Int(0)}, {a.Int(1, 1)}};
    TellGifts(p);
  });

  On<UseGiftCode>([](Player& p, const UseGiftCode& wish) {
    const std::vector<GiftCode>& given = p.world.State<GiftCodes>().given;
    std::vector<std::string>& used = p.State<UsedGiftCodes>().codes;
    // Spaces around the typed code don't matter. If the same code was made twice, the first one
    // counts.
    auto code = std::ranges::find(given, Trim(wish.code), &GiftCode::code);
    if (code == given.end()) return p.Notice("gift_code_unknown");
    if (std::ranges::count(used, code->code)) return p.Notice("gift_code_used");
    used.push_back(code->code);
    Give(p, {{code->thing, code->count}});
    p.Notice("gift_code_taken");
  });
  Word("code CODE THING [COUNT]: makes a gift code that gives each player the item once",
      [](World& w, Args a) { w.State<GiftCodes>().given.push_back({a.Text(0), a.Int(1), a.Int(2, 1)}); });
}

}  // namespace sandbox
