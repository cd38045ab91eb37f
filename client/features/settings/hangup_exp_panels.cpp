/*
 * Shows what auto-fight gained while the player was offline, in a full and a shorter panel. Each
 * has two forms that exclude each other: ShowFunction fills the one for ordinary gains, and
 * ShowFunction1 the one for a character killed by another player, from an OfflineExp record. The
 * full panel takes most of its numbers from the player's properties, the shorter one from its
 * arguments. The claim buttons of both go through Claim, which only sends a request.
 */
#include "features/settings/offline_exp.h"
#include "net/network_manager.h"
#include "platform/device/local_format.h"
#include "platform/device/wall_clock.h"
#include "records/gains.h"
#include "ui/panel.h"

std::string OfflineExp::BeginText() const {
  // The offset is in seconds and beginTime in milliseconds. One hour ahead of UTC means 3600 *
  // 1000 = 3,600,000 added; the LL makes this a 64-bit calculation.
  return DateAndTime(DateTime(beginTime + WallClock::OffsetSeconds() * 1000LL));
}

// Both panels use it.
static void Claim(bool isHalf) { Send(TakeWhatWasLearned{isHalf}); }

struct HangupExpUIPanelManifest {
  WIDGET(Rect, function);
  WIDGET(Rect, function_1);
  WIDGET(Text, time_value);
  WIDGET(Text, level_value);
  WIDGET(Text, level_growth_value);
  WIDGET(Rect, level_esc);
  WIDGET(Text, exp_value);
  WIDGET(Text, equip_value);
  WIDGET(Text, dead_time_value);
  WIDGET(Text, exchange_value);
  WIDGET(Text, gold_coin_value);
  WIDGET(Text, sliver_coin_value);
};

// What auto-fight has gained while the player was offline. After the player claims it, the server closes the panel. A
// second form is shown if another player has killed the character.
class HangupExpUIPanel : public UIBase {
  HangupExpUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  void Init() override { ReadManifest(ui); }

  OPERATION(SetFunctionActive);
  // Exactly one of the two forms is visible. Both ShowFunction and ShowFunction1 call this, so the
  // panel can change from one form to the other.
  void SetFunctionActive(bool active) {
    SetActive(ui.function, active);
    SetActive(ui.function_1, !active);
  }

  OPERATION(ShowFunction);  // arguments: minutes that count, and the old level
  // Experience, equipment, level and remaining time are read from the player at this moment, so
  // they must be up to date before the call. With an old level of 50 and a present one of 53, the
  // panel shows 50, the arrow and 53. Without a gain it shows just the present level.
  void ShowFunction(int minutes, int oldLevel) {
    SetFunctionActive(true);
    const int left = player_->Get(prop::OffLineTime), level = player_->Get(prop::Level);
    SetLanguageTextFormat(ui.time_value, "offline_2",
        {Trim(GameTools::FormatTimeByMinute(minutes)), left < 1 ? "0" : Trim(GameTools::FormatTimeByMinute(left))});
    SetActive(ui.level_esc, level > oldLevel);
    SetActive(ui.level_growth_value, level > oldLevel);
    SetText(ui.level_value, level > oldLevel ? oldLevel : level);
    SetText(ui.level_growth_value, level);
    SetText(ui.exp_value, GameItemUtil::FormatMoneyToString(player_->Get(prop::OffLineExp), 0));
    SetText(ui.equip_value, Equipment(player_->Get(prop::OffLineEquip)));
  }
  // Reads "2_1_0", the numbers of three kinds of equipment.
  static std::string Equipment(const std::string& counts) {
    // For "2_1_0" the text has a part for 2 of the first kind and one for 1 of the second; the
    // third is left out because its count is 0. Parts after the third are ignored. An empty string
    // gets a text of its own, while "0_0_0" gives an empty one.
    if (counts.empty()) return GameItemUtil::GetLanguage("offline_10");
    const auto parts = Split(counts, '_');
    const char* keys[] = {"offline_5", "offline_12", "offline_13"};
    std::string text;
    for (size_t i = 0; i < std::min<size_t>(parts.size(), 3); ++i)
      if (const int count = ParseInt(parts[i]); count > 0)
        text += GameItemUtil::GetLanguageThenFormat(keys[i], {count});
    return text;
  }

  OPERATION(ShowFunction1);
  void ShowFunction1(const Ref<Box<OfflineExp>>& journey) {
    // Without a record the panel keeps the form it has, because this check comes before the
    // switch.
    if (!journey) return;
    const OfflineExp& record = journey->value;
    SetFunctionActive(false);
    SetText(ui.gold_coin_value, record.GoldCoinValue);
    SetText(ui.sliver_coin_value, record.sliverCoinValue);
    SetText(ui.dead_time_value, GameTools::FormatTimeBySceond(record.passTime));
    SetLanguageTextFormat(
        ui.exchange_value, "offline_11", {record.BeginText(), PlainText(record.bekillName), record.getExp});
  }

  HANDLER(OnCloseEventClick);
  HANDLER(OnPerfectEventClick);
  HANDLER(OnDiscountEventClick);
  HANDLER(OnSettingEventClick);
  void OnCloseEventClick() { DestroyPanel(uiName); }
  // The settings window is opened first, then the auto-fight page that belongs to it.
  void OnSettingEventClick() {
    OpenPanel("SystemSelectPanel");
    OpenPanel("SystemGuajiPanel");
  }
  // The two claim buttons differ only in the flag: this one asks for the full amount,
  // OnDiscountEventClick for half.
  void OnPerfectEventClick() { Claim(false); }
  void OnDiscountEventClick() { Claim(true); }
};
REGISTER(HangupExpUIPanel);

struct HangupAccidentExpUIPanelManifest {
  WIDGET(Rect, function);
  WIDGET(Rect, function_1);
  WIDGET(Text, time_value);
  WIDGET(Text, level_value);
  WIDGET(Text, exp_value);
  WIDGET(Text, equip_value);
  WIDGET(Text, exchange_value);
  WIDGET(Text, gold_coin_value);
  WIDGET(Text, sliver_coin_value);
};

// A shorter form of the same panel. The caller passes the numbers.
class HangupAccidentExpUIPanel : public UIBase {
  HangupAccidentExpUIPanelManifest ui;
  void Init() override { ReadManifest(ui); }

  OPERATION(SetFunctionActive);
  void SetFunctionActive(bool active) {
    SetActive(ui.function, active);
    SetActive(ui.function_1, !active);
  }
  OPERATION(ShowFunction);
  // Unlike in the full panel, the time is in milliseconds, and levels is the number gained: 3 is
  // shown as "+3".
  void ShowFunction(int64_t milliseconds, int levels, int64_t experience, int64_t pieces) {
    SetFunctionActive(true);
    SetText(ui.time_value, GameTools::FormatTimeByMsecond(milliseconds));
    SetText(ui.level_value, "+" + std::to_string(levels));
    SetText(ui.exp_value, "+" + std::to_string(experience));
    SetText(ui.equip_value, pieces);
  }
  OPERATION(ShowFunction1);
  void ShowFunction1(const Ref<Box<OfflineExp>>& journey) {
    // The form is switched even without a record; then only the two coin texts keep what they had.
    SetFunctionActive(false);
    if (journey) {
      SetText(ui.gold_coin_value, journey->value.GoldCoinValue);
      SetText(ui.sliver_coin_value, journey->value.sliverCoinValue);
    }
  }

  HANDLER(OnCloseEventClick);
  HANDLER(OnPerfectEventClick);
  HANDLER(OnDiscountEventClick);
  void OnCloseEventClick() { Close(); }
  void OnPerfectEventClick() { Claim(false); }
  void OnDiscountEventClick() { Claim(true); }
};
REGISTER(HangupAccidentExpUIPanel);
