/*
 * Builds a list of registered classes by taking all of them and removing those on two fixed lists.
 * One list holds beginnings of names and the other whole names, and a match on either removes the
 * class. The comparison depends on upper and lower case.
 */
#include "devtools/lua/hotfix_cfg.h"

#include <algorithm>

std::vector<const ClassInfo*> HotfixCfg::by_field() {
  static constexpr std::string_view families[] = {// how the names of their classes begin
      "Lua", "Fishing", "FishGame", "Tongxingzheng", "CrossServerLadder", "CrossServerTask", "CrossServerCombat",
      "Territory", "FourCity", "Horcrux", "MarriageInvit", "MarriageRank", "MarriageStore", "MarryScene",
      "MarriageSubscribe", "MarriageZSZF", "MarriageXJLY", "MarryOpentime", "MarryWishes", "AuctionHouse", "SeasonCard",
      "SkillSlot", "FairyMagic", "FortuneCat", "FestivalActivity", "TimeLimitShop", "WorldChallenge", "Exchanges",
      "SkillGuru", "FactionSkillReset", "SkillSetting", "SkillTips", "SkillUpgrade", "FactionActivit", "SevenDaysTask",
      "Intimacy", "WingIllusion", "VIPGift", "Google", "OneStore", "Vek", "Tarn", "Zorb", "Hurn"};
  // These must match completely: "CameraView" is removed, but a class called "CameraViewport"
  // would stay.
  static constexpr std::string_view names[] = {"DownLoadManager", "GameInfoManager", "ZipManager", "AdjustManager",
      "AdjustCfgLoader", "CameraView", "RenderRotation", "CGPlayControl", "BreakingSpaceTextComponent", "UGUIRichText",
      "TimerManger", "VirtualManger", "CrossManager", "CrossControllerManager", "MonsterBornPlotManager"};
  std::vector<const ClassInfo*> all = AllClasses();
  // A beginning covers later classes as well: anything registered as "Lua..." drops out without a
  // change here. The remaining classes keep their order.
  std::erase_if(all, [](const ClassInfo* info) {
    return std::ranges::count(names, info->name) > 0 ||
        std::ranges::any_of(families, [&](std::string_view start) { return info->name.starts_with(start); });
  });
  return all;
}
