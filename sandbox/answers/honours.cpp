/*
 * Keeps the titles a player owns, lets him pick one to use and one to show, and turns them into
 * grades in the Growing handler. Give stores a title, and EndOld moves those whose time is over
 * from the Titles rows into EndedTitles, or back again. EndOld runs on entering a scene, on a new
 * day and, through LookAgain, at the next end. Grow follows changes to the owned or used titles,
 * since both count for grades.
 */
#include "properties/honours.h"
#include "records/honours.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/look_again.h"
#include "sandbox/world/needs.h"
#include "tables/honours.h"

namespace sandbox {

// Titles: items give them, and the player chooses which ones to use and to show.

struct EndedTitle {
  FIELD(int64_t, until);
};
struct EndedTitles {
  FIELD(ById<EndedTitle>, all);
};  // kept, because the clock may only have been ahead for a while
static void EndOld(Player& p) {  // also gives back those that ended too early
  auto titles = Titles::Of(p);
  auto& ended = p.State<EndedTitles>().all;
  // An entry with time left leaves this map in any case, but is put back only if the player hasn't
  // got the title again in the meantime.
  const bool comeBack = std::erase_if(ended, [&](auto& title) {
    const bool isOver = title.second.until <= p.world.Now();
    if (!isOver && !Titles::Has(p, title.first)) titles.Put({.title = title.first, .until = title.second.until});
    return !isOver;
  }) > 0;
  const int before = titles.Count();
  // The earliest end still ahead; 0 if no title will end.
  int64_t next = 0;
  for (int row = before - 1; row >= 0; --row) {
    // A copy, because the title is still needed after the row is removed.
    const Titles own = titles[row];
    if (own.until > p.world.Now()) next = next > 0 ? std::min(next, own.until) : own.until;
    if (own.until == 0 || own.until > p.world.Now()) continue;
    ended[own.title].until = own.until;
    titles.Remove(row);
    for (const char* choice : {"UsePropTitleID", "ShowTitleID"})
      if (p.Int(choice) == own.title) p.Set(choice, 0);
  }
  // before was counted after titles came back, so the comparison shows removals only.
  if (comeBack || titles.Count() < before) Grow(p);
  if (next > 0) LookAgain(p, next, EndOld);
}
static void Give(Player& p, int title, int64_t until) {
  Titles::Of(p).Put({.title = title, .until = until});
  Grow(p);
  if (until > 0) EndOld(p);
}

ANSWERS {
  When(Growing, [](Player& p, Gains& gains) {
    auto titles = ConfigManager::Get<TitleMainCfgLoader>();
    for (const Titles& own : Titles::Of(p))
      if (auto title = titles->GetConfig(own.title)) gains.AddGrade(title->ActivePropID);
    if (auto title = titles->GetConfig(p.Get(prop::UsePropTitleID))) gains.AddGrade(title->UsePropID);
  });

  When(SceneEntered, EndOld);
  When(NewDay, EndOld);
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (auto& [id, title] : ConfigManager::Get<TitleMainCfgLoader>()->GetData()) {
      const auto own = title.ActiveItemID == thing && thing > 0 ? Titles::Find(p, id) : std::nullopt;
      // A title owned for a time still needs 1 item, which makes it permanent; one owned for good
      // needs 0.
      if (title.ActiveItemID == thing) need.Takes(0, own && own->until == 0 ? 0 : 1, "title_is_known");
    }
  });

  On<UnlockTitle>([](Player& p, const UnlockTitle& wish) {
    auto title = ConfigManager::Get<TitleMainCfgLoader>()->GetConfig(wish.title);
    Ref<Item> thing = p.Bag(wish.bag).At(wish.thing);
    if (!title || !thing || thing->configId != title->ActiveItemID) return;
    const auto own = Titles::Find(p, title->TitleID);
    if (own && own->until == 0) return p.Notice("title_is_known");  // the player keeps the item
    if (!p.Bag(wish.bag).Take(wish.thing)) return;
    Give(p, title->TitleID, 0);
    Gets(p, "a title");
  });
  On<WearTitle>([](Player& p, const WearTitle& wish) {
    if (Titles::Has(p, wish.title)) {
      p.Set(prop::UsePropTitleID, wish.title);
      Grow(p);
    }
  });
  On<ShowOwnTitle>([](Player& p, const ShowOwnTitle& wish) {
    if (Titles::Has(p, wish.title)) p.Set(prop::ShowTitleID, wish.title);
  });

  Word("title ID [DAYS]: gives the player a title, for good or for some days", [](Player& p, Args a) {
    // In milliseconds, like Now(): 2 days add 172'800'000.
    constexpr int64_t Day = 86'400'000;
    Give(p, a.Int(0), a.Int(1) > 0 ? p.world.Now() + a.Int(1) * Day : 0);
  });
}

}  // namespace sandbox
