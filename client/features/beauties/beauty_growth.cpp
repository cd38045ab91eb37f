/*
 * Raises the selected ally step by step, by hand or automatically, and shows the items that allies
 * take as food. Automatic raising is a loop through the server: SendActiveMes sends a step, the
 * change of Exp arrives in NetObjectPropChangeCallback, and while isAuto is set that starts the
 * next step after a short wait. GetItemInfo stores the cost of the next step in m_itemInfo, which
 * the tips and the automatic purchase read, so it has to run again after each change of the ally.
 */
#include "features/beauties/beauty_panel.h"

#include "core/texts/numbers.h"
#include "kits/companions/feeding.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/companions.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/tips_util.h"
#include "ui/motion/on_show.h"

// What raises her, and what all of them like.

void BeautyPanel::GetItemInfo() {
  const Companion beauty(m_curBeauty);
  const ItemInfo step = beauty ? beauty.StepItem() : ItemInfo();
  // If there is no next step, m_itemInfo keeps the item it had.
  if (step.configid == 0) return;
  m_itemInfo = step;
  const auto item = GameItemUtil::GetItemMainCfg(step.configid);
  if (!item) return;
  const std::string has = Format("X{0}", {CountOf(step.configid)});
  if (IsActive()) {
    for (auto& icon : {ui.m_needIcon, ui.m_alneedIcon}) SetPhoto(icon, item->Photo);
    SetText(ui.m_alneedCount, has);
    return SetText(ui.m_needCount, Format("X{0}", {step.number}));
  }
  // An ally with UnlockType 0 isn't won with items, so a text tells how to get her and no cost is
  // drawn.
  if (beauty.model->UnlockType == 0)
    return SetText({ui.activationView->node, "activetext"}, GetLanguageText(beauty.model->UnlockText));
  SetPhoto(ui.m_actNeedIcon, item->Photo);
  SetText(ui.m_actneedCount, has);
  // A timed ally collects no experience, so the bar stands at 0 of 1.
  if (beauty.IsTimed()) return ShowProgress(ui.activeSlider, ui.activeText, 0, 1);
  if (beauty.level->UpgradeType == activationRow)
    ShowProgress(ui.activeSlider, ui.activeText, beauty.object->Get(prop::Exp), beauty.level->UpgradeExp);
}

void BeautyPanel::ShowProgress(const Ref<Slider>& slider, const Ref<Text>& text, int64_t has, int64_t needs) {
  // 30 of 120 fills a quarter of the bar. If nothing is needed, the bar stays empty and the
  // division is skipped.
  SetSlider(slider, needs > 0 ? float(has) / float(needs) : 0);
  SetTextFormat(text, "{0}/{1}", {has, needs});
}

int BeautyPanel::HighestLevel(const Companion& beauty) const {
  return ConfigManager::Get<CommonGrowthUpgradeCfgLoader>()->MaxCount(beauty.model->ActiveID);
}

void BeautyPanel::ExpChange(const Companion& beauty) {
  if (beauty.IsTimed() || !IsActive()) return;
  // An ally in the ascend state never counts as highest, whatever her level.
  const bool isHighest = m_beautyType == activated && LevelOf(beauty) >= HighestLevel(beauty);
  SetActive({ui.attributeView->node, "button_close"}, isHighest);
  SetActive({ui.attributeView->node, "button_automation"}, !isHighest);
  if (m_beautyType == ascend) return ShowProgress(ui.m_attributeExpSlider, ui.m_attributeExp, 0, 1);
  ShowProgress(ui.m_attributeExpSlider, ui.m_attributeExp, beauty.object->Get(prop::Exp), beauty.level->UpgradeExp);
  if (!isHighest) return;
  // Overwrites the progress just drawn with a full bar and the word for the maximum.
  SetSlider(ui.m_attributeExpSlider, 1);
  SetText(ui.m_attributeExp, GetLanguageText("Max"));
}

void BeautyPanel::ChangeAttText(int row) {
  // A rank step has to be started by hand, so automatic raising ends here.
  if (row == ascendRow) isAuto = false;
  ShowAuto();
  SetText(ui.m_litre, GetLanguageText(row == ascendRow ? "BeautyPanel_4" : "BeautyPanel_2"));
  // ShowAuto has just written this same text, so the wording for a rank step must be set after it.
  if (row == ascendRow) SetText(ui.m_automation, GetLanguageText("BeautyPanel_5"));
}

void BeautyPanel::ShowAuto() {
  if (ui.m_BtnAutoButtonImage) ui.m_BtnAutoButtonImage->sprite = isAuto ? stopImg : autoImg;
  SetText(ui.m_automation, GetLanguageText(isAuto ? "BeautyPanel_14" : "BeautyPanel_3"));
}

void BeautyPanel::DoActivate() {
  if (!HasEnough()) {
    GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
    return TipsUtil::OnlyShowTipsByID(m_itemInfo.configid);
  }
  // A step by hand ends automatic raising; the button is redrawn just when it was on.
  if (std::exchange(isAuto, false)) ShowAuto();
  StartRoutine(WaitAutoBuy());
}

void BeautyPanel::DoAutoActivate() {
  isAuto = !isAuto;
  ShowAuto();
  // The first step is sent at once. The later ones are started by the changes of Exp that come
  // back.
  if (isAuto) SendActiveMes();
}

void BeautyPanel::SendActiveMes() {
  const Companion beauty(m_curBeauty);
  if (LevelOf(beauty) >= HighestLevel(beauty)) return;
  if (HasEnough()) return SendMes();
  // With automatic buying switched on, the missing items are ordered and the request follows after
  // a short wait, which gives them time to arrive.
  if (ui.autoItem && ui.autoItem->State != 0) {
    GameItemUtil::TryAutoBuyItem(m_itemInfo.configid, m_itemInfo.number);
    StartRoutine(WaitAutoBuy());
    return;
  }
  constexpr int whatAlliesLike = 20272022;
  isAuto = false;
  GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
  TipsUtil::OnlyShowTipsByID(whatAlliesLike);
  ChangeAttText(beauty.level->UpgradeType);
}

void BeautyPanel::SendMes() const {
  // The fighting ally sits in slot 1 of her own view; the others are addressed by their slot in
  // the bag.
  if (IsFighting()) Send(RaiseCompanion{VIEW_ID_PET_BOX, 1});
  else Send(RaiseCompanion{VIEW_ID_PET_BAG, Companion(m_curBeauty).Slot()});
}

Routine BeautyPanel::WaitAutoBuy() {
  co_await Seconds(0.1);
  SendMes();
}

Routine BeautyPanel::WaitTime() {
  co_await Seconds(0.05);
  // Checked again after the wait, since the player may have switched automatic raising off
  // meanwhile.
  if (isAuto) SendActiveMes();
}

void BeautyPanel::NetObjectPropChangeCallback(
    Ref<NetObject>, const std::string& name, const Variant& before, const Variant&) {
  const Companion beauty(m_curBeauty);
  if (!node->IsActive() || !beauty) return;
  if (name == prop::FightPower) ShowPower();
  else if (name == prop::EnableTime) GetBeautyType(beauty);
  else if (name == prop::Level) {
    constexpr int wakes = 8000019, rises = 8000020, sound = 30000100;
    // Remembered so that a change of Exp following the new level doesn't play the sound of a plain
    // step over the level sound.
    isLevelUp = true;
    // Going from level 1 to 2 plays the waking effect, from 2 to 3 the rising one.
    PlayUIEffect(before.GetInt() > 1 ? rises : wakes, ui.upgradeEffect, SortTypeEnum::FRONT, true);
    PlayAudio(sound);
    GetBeautyType(beauty);
    ExpChange(beauty);
    GetItemInfo();
    ShowProperties();
    SetStar(beauty);
    SetInitiativeSkill(beauty);
    SetText(ui.m_beautyRank, beauty.RankText());
    ui.m_LHSV->Refresh();
  } else if (name == prop::Exp) {
    constexpr int sound = 30000101;
    if (!std::exchange(isLevelUp, false)) PlayAudio(sound);
    ExpChange(beauty);
    GetItemInfo();
    if (isAuto) StartRoutine(WaitTime());
  }
}

// ---- what all of them like

void BeautyPanel::SetMountInfo() {
  if (!ui.equipList) return;
  auto& places = ui.equipList->node->Children();
  // The first children aren't food places, hence the offset; the loop ends with whichever runs out
  // first, foods or places.
  for (size_t i = 0; i < m_curTypeList.size() && firstFood + i < places.size(); ++i) {
    const Ref<Node> place = places[firstFood + i];
    const int thing = m_curTypeList[i]->ConsumeItem;
    const auto item = GameItemUtil::GetItemMainCfg(thing);
    if (!item) return;
    const int64_t count = CountOf(thing);
    // Names count from 1; OnImageClick subtracts 1 to get the index.
    place->name = std::to_string(i + 1);
    SetPhoto({place, "icon"}, item->Photo);
    SetPhoto({place, "frame"}, Format("quality_{0}", {item->Color}));
    SetPhoto(place, "quality_bg_" + std::to_string(item->Color));
    SetText({place, "JieNum"}, count);
    for (const char* mark : {"up", "redPoint"}) SetActive({place, mark}, count > 0);
  }
}

void BeautyPanel::OnImageClick(int, Ref<Node> place) {
  // A key of 0 becomes a huge number as size_t, so the single comparison below also catches keys
  // that are too low.
  const size_t at = size_t(KeyOf(place)) - 1;
  if (at >= m_curTypeList.size()) return;
  // The "up" mark is shown while the player has some of this food, so it decides between feeding
  // and merely showing the item's tip.
  if (place->FindChild("up")->IsActiveSelf()) Feeding::Feed(*m_curTypeList[at]);
  else TipsUtil::OnlyShowTipsByID(m_curTypeList[at]->ConsumeItem);
}
