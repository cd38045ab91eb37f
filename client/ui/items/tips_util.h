#pragma once  // To open the tips of an item, with buttons: TipsUtil
#include "net/object_info.h"
#include "tables/things.h"
#include "ui/panels/panel_manager.h"

ENUM(ITEM_CLASSIFY, NONE = 0, ITEM = 1, SOUL = 2, Equip = 3, Skill = 4, Rune = 5, Wing = 6);

// The buttons of tips. Their captions are the texts "Button_tips_1" and so on.
ENUM(BUTTON_CONTENT, Use = 1, Split, Sell, PutOnSell, PutOffSell, Compound, Equip, Unload, Intensify, PutInto, TakeOut,
    Buy, Donate, Exchange, Upgrade, Wear, Resolve, Soul, Replace, BatchUse, Refine, Active, BeautyEat, KungfuResolve,
    Destroy);
using TipsCallBack = Callback<void()>;

// The item that tips are about, and the player's options there.
struct Tips {
  int id = 0;
  ITEM_CLASSIFY kind = ITEM_CLASSIFY::NONE;
  Ref<NetObject> thing;                // none if only the ID is known
  Ref<NetObject> owner = {};           // set if it belongs to another player
  bool ofSuit = false;                 // shows only its suit, at the level in its property "SuitLevel"
  ThingCount price = {0, 0};           // the price of wings in the shop
  std::vector<std::string> captions = {};
  std::vector<TipsCallBack> actions = {};  // one per caption
  std::string extra = {};
  int warehouseScore = -1;
  Variant argument = {};               // false hides the ways to get the item; for wings it is a text
};

// Base of the panels that show tips. Equipment, wings, clothes and runes each have their own, all else shares one.
class TipsPanel : public UIBase {
 public:
  virtual void ShowTips(const Tips& tips) = 0;
};

// Opens the tips of any item. Slots do so by themselves, see item_slot.h.
//
//   TipsUtil::OnlyShowTipsByID(20210001);
//   TipsUtil::ShowTipsByButtons(
//       thing, {BUTTON_CONTENT::Use, BUTTON_CONTENT::Sell}, {{this, &Bag::Use}, {this, &Bag::Sell}});
class TipsUtil {
 public:
  using Buttons = std::vector<BUTTON_CONTENT>;
  using Actions = std::vector<TipsCallBack>;

  // With index 0, returns NONE for an item without a description, which has no tips.
  static ITEM_CLASSIFY GetItemClassify(int id, int index);
  static std::string GetButtonContent(BUTTON_CONTENT button);

  static void OnlyShowTipsByID(int id, const PooledList& args = {});
  static void OnlyShowTipsByNetObj(const Ref<NetObject>& thing);
  static void ShowRuneIDTips(int rune);
  static void ShowRuneNetObjectTips(const Ref<NetObject>& rune);  // lasting
  static void ShowEquipSuit(int equipment, int suitLevel);
  // For another player's piece.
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
