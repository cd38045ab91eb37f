/*
 * Decides whether a complaint about a panel should be ignored, by looking it up in a fixed table.
 * Each row pairs a panel name with a piece of complaint text, and IsMeant accepts a complaint as
 * soon as one row fits both. The rows don't depend on each other, so their order has no effect on
 * the answer. The only link to the complaints is their wording: rows quote node paths, captions
 * and phrases such as "hangs off the screen", so a row stops working without any error when a node
 * is renamed or a sentence is worded differently.
 */
#include "devtools/check/exceptions.h"

#include <algorithm>

// The shorter this list, the better: most complaints are mended where they come from.
static constexpr struct {
  // The panel is compared whole, but the complaint is searched for as a piece, so a row is as wide
  // as its piece is short. " lies " for ModelTopPanel takes in every sentence about that panel
  // that has this word between spaces, while "lies under branching/worldmap/NPC_hint" for MapPanel
  // is tied to one node. The code never reads the reason: it is there for whoever has to judge
  // whether the row is still needed.
  std::string_view panel, complaint, reason;  // "": any panel; a part of the complaint
} exceptions[] = {
    {"", "/AchievementReachUIPanel/", "a deed is told for five seconds, wherever one is"},
    {"DualTouchPanel", "\"Take it\" is less than 100 units wide", "what keeps such a tap off reaches into it"},
    {"", "/GuidePanel/m_guideBg", "a guide leaves one button free, and the way out of it"},
    {"GuidePanel", "dialogue_bg hangs out of", "the arrow of a hint stands on its edge"},
    {"ModelTopPanel", " lies ", "names and bars stand where people do"},
    {"TaskSectionPanel", "is cut off at an edge", "the title of a chapter comes out from behind an edge"},
    {"DroppedItemPanel", "is cut off", "names of things stand where those lie, and long ones end with dots"},
    {"DroppedItemPanel", "hangs off the screen", "names of things stand where those lie"},
    {"DroppedItemPanel", " lies on \"", "names of things stand where those lie, one beside the other"},
    {"CityRoleUIPanel", "states/", "the way out of an event reaches a finger's edge into them on small screens"},
    {"CityPromptUIPanel", "_UISystem/Canvas/TargetInfoPanel/", "an offer waits behind whom he has chosen"},
    {"CityFunctionIconUIPanel", "_UISystem/Canvas/TargetInfoPanel/",
        "who has chosen somebody chooses what to do with him, or taps beside it"},
    {"CityRoleUIPanel", "ridBtn is covered by _UISystem/Canvas/TargetInfoPanel/function",
        "who has chosen somebody chooses what to do with him, or taps beside it"},
    {"MapPanel", "lies under branching/worldmap/NPC_hint", "what one needs to hunt there goes as the map is dragged"},
    {"MapPanel", "/info/", "the map moves under its frame, with what stands on it"},
    {"CityFunctionIconUIPanel", "function_hint/name", "small screens end the longest names of functions with dots"},
    {"CityTaskUIPanel", "task_info/particular", "the longest names end with dots: a tap leads to who bears them"},
    {"CityTaskUIPanel", "_UISystem/Canvas/ChangeStrongPanel/", "ways to more power open over the edge of their task"},
    {"SystemMessagePanel", "strips/", "tips and what was paid for run through their strip"},
    {"StartTaskPanel", "photo hangs off the screen", "the picture behind the scroll is wider than the screen"},
    {"", "_UISystem/Canvas/SystemMessagePanel/news/buttons/", "news stand there until they are read"},
    {"NPCTalkPanel", "leaves the screen", "words stand over whoever says them"},
    {"", "_UISystem/Canvas/CityTheWorkUiPanel/", "an offer of strength goes by its cross, or with its time"},
    {"CityFunctionIconUIPanel", "_UISystem/Canvas/CityPromptUIPanel/promitTransform", "an offer goes by its cross"},
    {"DualTouchPanel", "is covered by _UISystem/Canvas/DualTouchPanel/fly",
        "a new function brings the skills back while he still flies"},
    {"CityRoleUIPanel", "_UISystem/Canvas/CityFunctionIconUIPanel/", "what stands there comes back with the skills"},
    {"DualTouchPanel", "_UISystem/Canvas/CityFunctionIconUIPanel/", "what stands there comes back with the skills"},
    {"CityChatUIPanel", "_UISystem/Canvas/CityFunctionIconUIPanel/", "what stands there comes back with the skills"},
    {"CityTaskUIPanel", "beside _UISystem/Canvas/CityFunctionIconUIPanel/",
        "an open menu reaches over it on small screens"},
    {"CalendarMainUIPanel", "has no room to the side of", "seven days share a small screen: long names fill theirs"},
    {"MaknioMatchPanel", "has no room to the side of", "five fighters share a small screen: long names fill theirs"},
    {"CityRoleUIPanel", "CityFunctionIconUIPanel/function_hint/Help", "what comes next is read until the next touch"},
    {"CityTaskUIPanel", "/bossTime says", "each row counts its time by itself"},
    {"CityTaskUIPanel", "/headline still says", "what he has done last stands first until the list is made anew"},
    {"CityPromptUIPanel", "confirmButton/Text still says", "its seconds come with the next frame"},
    {"ItemBuyPanel", "/limitText still says", "what waits for him as a prize is counted twice a second"},
    {"VIPMainUIPanel", " still says", "what he gains leads him from the cards to his own level"},
    {"TongxingzhengRewardUIPanel", "/milestone still says", "a new level leads him to the first prize that waits"},
    {"BossHomePanel", "opened anew", "the beast that his level means is chosen as it opens"},
    {"BossWorldPanel", "opened anew", "the beast that his level means is chosen as it opens"},
    {"ForbiddenPlaceUIPanel", "opened anew", "the beast that his level means is chosen as it opens"},
    {"FrozenSnowPanel", "opened anew", "the beast that his level means is chosen as it opens"},
    {"LostTowerPanel", "opened anew", "the beast that his level means is chosen as it opens"},
    {"PersonalBossUIPanel", "opened anew", "the beast that his level means is chosen as it opens"},
    {"SectCarbonPanel", "opened anew", "the highest level that is open to him is chosen as it opens"},
    {"MonengfFeiXuPanel", "opened anew", "the highest level that is open to him is chosen as it opens"},
    {"SellEquipPanel", "opened anew", "what he can spare is chosen as it opens"},
    {"ToBeStrongPanel", "opened anew", "what is done goes to the end of the list as it opens"},
    {"FishingGetPanel", "opened anew", "it tells what he has gained, as it was then"},
    {"PersonalSettlementPanel", "opened anew", "it tells how he has fought, as he was then"},
    {"MaknioMatchPanel", "tipsText", "hints come by chance"},
    {"LoadingPanel", "slider_progress", "what goes on is said by chance"},
    {"SkillTreasureHuntPanel", "opened anew", "the books pass by, one after the other"},
    {"SkillTreasureHuntPanel", "cut off at an edge", "the books pass by, one after the other"},
    {"TaskRewardsPanel", "exitText", "time runs on"},
    {"LoginPanel", "lies on the hero", "it comes before the world"},
    {"", "m_achievement_show lies on the hero's name", "a deed is told for five seconds, wherever one is"},
    {"FishingItemPanel", "lies on the hero's name", "a catch is shown for five seconds"},
    {"", "WorkGo lies on the hero's name", "an offer goes by its cross, or with its time"},
    {"", "promitTransform lies on the hero's name", "an offer goes by its cross, or with its time"},
    {"CityUIPanel", "lies on the hero's name", "the old main screen: nobody gets there"},
    {"LoginPanel", "names over heads", "it comes before the world"},
    {"ChooseRolePanel", "names over heads", "it comes before the world"},
    {"FactionAnimationPanel", "hangs off the screen", "lanterns rise from below it and fly away above"},
};

// Both arguments are read only during the call, so views of temporary strings will do. A panel
// without rows of its own can still get true through the rows for any panel: a complaint with
// "/AchievementReachUIPanel/" in its text is accepted whatever the panel is.
bool IsMeant(std::string_view panel, std::string_view complaint) {
  // Rows may overlap, as the search ends at the first that fits: two rows for CityRoleUIPanel fit
  // a text with "_UISystem/Canvas/CityFunctionIconUIPanel/function_hint/Help".
  return std::ranges::any_of(exceptions, [&](auto& exception) {
    // The whole name has to be equal, with case: the row for CityUIPanel says nothing about
    // CityRoleUIPanel. An empty argument fits only the rows for any panel.
    const bool isAbout = exception.panel.empty() || exception.panel == panel;
    // The piece may stand anywhere in the complaint, and case and spaces count. "is cut off" for
    // DroppedItemPanel also takes in "is cut off at an edge", while the longer piece for
    // TaskSectionPanel doesn't cover a plain "is cut off". An empty piece would be found at
    // position 0 of any text, so a row with one would silence its whole panel.
    return isAbout && complaint.find(exception.complaint) != complaint.npos;
  });
}
