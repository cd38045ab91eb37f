/*
 * Fills a tips window for one rune, either from an id in the rune table or from an object with its
 * current level and stats. ShowTips picks the way in. Both ways call Begin, which stores the id,
 * lists the ways to get the rune and deals with powder by itself, and then Show, which writes the
 * look, the stats and the name with its level. A click on one of the ways closes the window and
 * passes its link to the hyperlink manager.
 */
#include "core/managers.h"
#include "tables/named.h"
#include "tables/properties.h"
#include "tables/property_texts.h"
#include "tables/runes.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/ways.h"

struct RuneTipsPanelManifest {
  WIDGET(SImage, m_rune_icon);
  WIDGET(SImage, m_rune_frame);
  WIDGET(SImage, m_rune_bg);
  WIDGET(Text, m_rune_name);
  WIDGET(Text, m_property1);
  WIDGET(Text, m_property2);
  WIDGET(Text, m_condition);
  WIDGET(Rect, hrefEventPanel);  // the ways to get the rune
  WIDGET(Rect, hrefEventContent);
  WIDGET(TriggerListener, hrefEventTrigger);
};

// The tips of a rune: its stats from the table or its current ones, and the ways to get it.
class RuneTipsPanel : public TipsPanel {
  HANDLER(OnHrefEventClick);
  HANDLER(DoExit);
  OPERATION(SetRunIdMessage);
  OPERATION(SetRunNetObjectMessage);

  RuneTipsPanelManifest manifest_;
  int ItemMainID_ = 0;
  std::vector<int> hrefEventList_;

  void Init() override {
    ReadManifest(manifest_);
    SetBtnClick(manifest_.hrefEventTrigger, {this, [this] { DoHrefEvent(); }});
  }
  void OnStart() override {
    SetActive(manifest_.m_property2, false);
    SetActive(manifest_.hrefEventPanel, false);
  }
  void ShowTips(const Tips& tips) override {
    if (tips.thing) SetRunNetObjectMessage(tips.thing);
    else SetRunIdMessage(tips.id);
  }
  // Resets the condition, name and pictures, so that the next opening doesn't begin with those of
  // this rune.
  void OnDisable() override {
    for (const Ref<Text>& text : {manifest_.m_condition, manifest_.m_rune_name}) SetText(text, "");
    for (const Ref<SImage>& picture : {manifest_.m_rune_icon, manifest_.m_rune_frame}) SetPhoto(picture, "");
    ShowQuality(manifest_.m_rune_bg, {}, -1);
  }
  static Row<RuneMainCfg> RowOf(int id) { return ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(id); }

  void SetRunIdMessage(int Id) {
    std::vector<std::string> lines;
    // The level and stats come from the table here. A property for which no line can be formatted
    // is left out.
    if (const auto row = Begin(Id)) {
      for (const int64_t packed : RuneMainCfgLoader::GetPropList(*row))
        if (auto line = GameItemUtil::GetPropertyFullFormat(packed, "{0} +{1}", 2)) lines.push_back(*line);
      Show(*row, lines, row->Level);
    }
  }
  void SetRunNetObjectMessage(Ref<NetObject> netobj) {
    const auto row = Begin(netobj->ConfigID());
    const auto gains = GameItemUtil::GainsOf(netobj);
    // Begin has already run, so the ways to get the rune are shown even if there are no gains to
    // list.
    if (!row || gains.empty()) return;
    std::vector<std::string> lines;
    for (const GameItemUtil::Gain& gain : gains) lines.push_back(gain.name + " +" + gain.amount);
    Show(*row, lines, netobj->Get(prop::Level));
  }

  // Returns none if the tips need nothing more: for unknown runes, and for powder, which has no stats.
  Row<RuneMainCfg> Begin(int id) {
    // Must be set before DoHrefEvent, which looks up the row by it.
    ItemMainID_ = id;
    DoHrefEvent();
    const auto row = RowOf(id);
    // An unknown id gives an empty row, which the callers test. Powder is completed below, with a
    // name that has no level, and returns none so that they stop too.
    if (!row || row->Type != Named::Powder) return row;
    ShowLook(*row);
    SetText(manifest_.m_rune_name, GetLanguageText(Format("name_{0}", {id})));
    SetActive(manifest_.m_property1, false);
    SetActive(manifest_.m_property2, false);
    return nullptr;
  }
  void ShowLook(const RuneMainCfg& row) {
    SetText(manifest_.m_condition, GetLanguageText(row.ItemFunctionTips));
    SetPhoto(manifest_.m_rune_icon, row.Photo);
    ShowQuality(manifest_.m_rune_bg, manifest_.m_rune_frame, row.Color);
  }
  void Show(const RuneMainCfg& row, const std::vector<std::string>& lines, int level) {
    ShowLook(row);
    const Ref<Text> places[] = {manifest_.m_property1, manifest_.m_property2};
    // With one line, the first text is shown and the second hidden. A third line would have no
    // place and is dropped.
    for (size_t i = 0; i < std::size(places); ++i) {
      SetActive(places[i], i < lines.size());
      if (i < lines.size()) SetText(places[i], lines[i]);
    }
    SetTextForColor(
        manifest_.m_rune_name, Format("{0} Lv.{1}", {GetLanguageText(Format("name_{0}", {row.ID})), level}), row.Color);
  }

  // ---- ways to get the rune

  void DoHrefEvent() {
    const auto row = RowOf(ItemMainID_);
    SetActive(manifest_.hrefEventPanel, row && !row->HrefEvent.empty());
    if (!row || row->HrefEvent.empty()) return;
    // The list must keep the order of the rows, because a click is resolved by its place. "12,7"
    // gives 12 and 7, so a click on the second row, place 1, opens link 7.
    hrefEventList_.clear();
    for (std::string_view link : Split(row->HrefEvent, ',')) hrefEventList_.push_back(ParseInt(link));
    ListWays(manifest_.hrefEventContent, hrefEventList_);
  }
  void OnHrefEventClick(int, Ref<Node> way) {
    // As size_t, a negative place becomes a huge number, so the one check below refuses it as well
    // as places past the end.
    const auto place = size_t(PlaceInRow(manifest_.hrefEventContent, way));
    if (place >= hrefEventList_.size()) return;
    const int link = hrefEventList_[place];
    Close();
    CallManager("HyperlinkManager", "BeginHyperlink", {link});
  }
  void DoExit() { Close(); }
};
REGISTER(RuneTipsPanel);
