#pragma once  // To show the tips of a thing, with buttons: TipsUtil
#include "net/object_info.h"
#include "tables/things.h"
#include "ui/panels/panel_manager.h"

ENUM(ITEM_CLASSIFY, NONE = 0, ITEM = 1, SOUL = 2, Equip = 3, Skill = 4, Rune = 5, Wing = 6);

// The buttons of tips. Their captions are the texts "Button_tips_1" ...
ENUM(BUTTON_CONTENT, Use = 1, Split, Sell, PutOnSell, PutOffSell, Compound, Equip, Unload, Intensify, PutInto, TakeOut,
    Buy, Donate, Exchange, Upgrade, Wear, Resolve, Soul, Replace, BatchUse, Refine, Active, BeautyEat, KungfuResolve,
    Destroy);
using TipsCallBack = Callback<void()>;

// What tips are about, and what the player may do with it there.
struct Tips {
  int id = 0;
  ITEM_CLASSIFY kind = ITEM_CLASSIFY::NONE;
  Ref<NetObject> thing;                // none: the id alone
  Ref<NetObject> owner = {};           // whose it is, when that is another player
  bool ofSuit = false;                 // of its suit alone, at its property "SuitLevel"
  ThingCount price = {0, 0};           // of wings in the shop
  std::vector<std::string> captions = {};
  std::vector<TipsCallBack> actions = {};  // one for each caption
  std::string extra = {};
  int warehouseScore = -1;
  Variant argument = {};               // false: without the ways to get it; of wings a text
};

// A panel that shows tips: there is one for equipment, wings, clothes, runes, and everything else.
class TipsPanel : public UIBase {
 public:
  virtual void ShowTips(const Tips& tips) = 0;
};

// Opens what is to say about a thing, whatever it is. Slots do so by themselves, see item_slot.h.
//
//   TipsUtil::OnlyShowTipsByID(20210001);
//   TipsUtil::ShowTipsByButtons(
//       thing, {BUTTON_CONTENT::Use, BUTTON_CONTENT::Sell}, {{this, &Bag::Use}, {this, &Bag::Sell}});
class TipsUtil {
 public:
  using Buttons = std::vector<BUTTON_CONTENT>;
  using Actions = std::vector<TipsCallBack>;

  // With index 0 an item that says nothing of itself is NONE, and has no tips.
  static ITEM_CLASSIFY GetItemClassify(int id, int index);
  static std::string GetButtonContent(BUTTON_CONTENT button);

  static void OnlyShowTipsByID(int id, const PooledList& args = {});
  static void OnlyShowTipsByNetObj(const Ref<NetObject>& thing);
  static void ShowRuneIDTips(int rune);
  static void ShowRuneNetObjectTips(const Ref<NetObject>& rune);  // lasting
  static void ShowEquipSuit(int equipment, int suitLevel);
  // of another player
  static void ShowEuquipInfoByDefine(int equipment, const object_info& piece, const object_info& owner);

  static void BuyWingInStore(int wing, BUTTON_CONTENT button, TipsCallBack action, int price);
  static void ClickWing(const Ref<NetObject>& wing, const Buttons& buttons = {}, const Actions& actions = {},
      const std::string& extra = "");

  static void ShowTipsByOneCallback(const Ref<NetObject>& thing, BUTTON_CONTENT button, TipsCallBack action);
  static void ShowTipsByOneCallback(
      int id, BUTTON_CONTENT button, TipsCallBack action, const std::string& extra = "", int warehouseScore = -1);
  static void ShowTipsByTwoCallback(
      const Ref<NetObject>& thing, BUTTON_CONTENT one, TipsCallBack onOne, BUTTON_CONTENT two, TipsCallBack onTwo);
  static void ShowTipsByTwoCallback(
      int id, BUTTON_CONTENT one, TipsCallBack onOne, BUTTON_CONTENT two, TipsCallBack onTwo);
  static void ShowTipsByButtons(const Ref<NetObject>& thing, const Buttons& buttons, const Actions& actions);
  static void ShowTipsByButtons(int id, const Buttons& buttons, const Actions& actions, const std::string& extra = "");
};
