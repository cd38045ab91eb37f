// The upper rows of the icon bar. Each visible button takes the next place in its row, so there are no gaps.
#include "core/update/client_config.h"
#include "entity/base/base_entity.h"
#include "entity/npcs/npc_kind.h"
#include "entity/registry/entity_manager.h"
#include "hud/icons/icon_bar.h"
#include "net/cross_manager.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/layout_groups.h"
#include "records/relics.h"
#include "tables/scene_kind.h"
#include "ui/panels/panel_manager.h"

using enum FunctionIconShowType;

namespace {
// Moves a button from one place to another in a moment. "face" is the button's visible part.
Ref<AnimationClip> MakeClip(const std::string& name, std::vector<Vec3> positions, Vec3 from, Vec3 to) {
  Ref<AnimationClip> clip = New<AnimationClip>();
  clip->name = name;
  clip->length = 0.16f;
  // An empty list leaves out the position track, so the clip only scales the face and doesn't move
  // the button.
  if (!positions.empty()) clip->tracks.push_back({.bone = "", .positions = std::move(positions)});
  clip->tracks.push_back({.bone = "face", .scales = {from, to}});
  return clip;
}
// The sheet's clip for this place, or a new one.
Ref<AnimationClip> ClipFor(const std::vector<Ref<AnimationClip>>& own, int index, bool shows, const Vec3* place) {
  constexpr Vec3 small(0.6f, 0.6f, 1), whole(1, 1, 1), away(70, 0, 0);
  // The sheet's clip wins; a missing or null entry gets a made one. The index counts from 0 and
  // must not be negative.
  if (index < int(own.size()) && own[size_t(index)]) return own[size_t(index)];
  std::vector<Vec3> way;
  // The button slides in from the right and slows down: for a place at x = 100 it passes 170, 114
  // and 100. Hiding runs the same way backwards.
  if (place && shows) way = {*place + away, *place + away * 0.2f, *place};
  else if (place) way = {*place, *place + away * 0.2f, *place + away};
  return shows ? MakeClip("show", std::move(way), small, whole) : MakeClip("hide", std::move(way), whole, small);
}
}  // namespace

bool CityFunctionIconUIPanel::IsInSecondRow(const std::string& button) const {
  return std::ranges::any_of(SecondRowButtons, [&](auto& icon) { return icon && icon->node->name == button; });
}

void CityFunctionIconUIPanel::SwitchHideTopButton(QuickVarList& args) {
  // Without arguments the present state is laid out again, without animation for the first two
  // rows.
  if (args.Count() == 0) return SwitchHideTopButton(isTopInfoVisible_, true);
  const auto [isShown, isAtOnce] = ArgumentsAs<bool, bool>(args);
  SwitchHideTopButton(isShown, isAtOnce);
}

void CityFunctionIconUIPanel::SwitchHideTopButton(bool active, bool is_forbid_animation) {
  if (CrossManager::isCross()) return;
  // Set before the rows are laid out, because they read this field instead of taking the state as
  // an argument.
  isTopInfoVisible_ = active;
  SetActive({node, "top_icon/Switch_show"}, !active);
  SetActive({node, "top_icon/Switch_hide"}, active);
  if (!IsFBScene()) {  // they were hidden together with other icons because of a boss
    SetActive(ui.topShowTrans, true);
    SetActive(ui.topHideTrans, true);
  }
  if (!IsFBScene()) SetContentState(active || !IsBossMeant());  // also without the menu, its last four icons are there
  // The list is emptied before HideTopButtons below can fill it anew. The rows come later and may
  // still hide a button that is shown here.
  for (auto& icon : std::exchange(hiddenButtons_, {}))
    SetActive(icon, IsThere(icon->name));  // no row shows these again
  FirstDeal();
  LayOutRow(1, FirstRowButtons, is_forbid_animation);
  LayOutRow(2, SecondRowButtons, is_forbid_animation);
  LayOutThirdRow(is_forbid_animation);
  // Comes last, since FirstDeal and the rows switch on some of the same buttons.
  if (!active && IsBossMeant()) HideTopButtons();
}

void CityFunctionIconUIPanel::HideTopFunctionIcon() {
  SwitchHideTopButton(false, false);
  // If a boss is the target, this has run already. A second pass adds nothing to hiddenButtons_,
  // because only active buttons are remembered.
  HideTopButtons();
  // Has to follow SwitchHideTopButton, which can switch the content back on.
  SetContentState(false);
}

// The rows begin beside the boss buttons, once those are open to the player.
void CityFunctionIconUIPanel::FirstDeal() {
  constexpr Vec2 m_vecL(-915, -535), m_vecR(-800, -535);
  const bool hasBosses = IsFunctionOpen(ui.BossHome->node->name);
  if (hasBosses) SetActive(ui.BossHome, true);
  for (const Ref<Rect>& row : {m_firstRow, m_secondRow}) row->SetAnchoredPosition(hasBosses ? m_vecL : m_vecR);
}

void CityFunctionIconUIPanel::LayOutRow(
    int row, const std::vector<Ref<FunctionIcon>>& icons, bool is_forbid_animation) {
  constexpr size_t recharge = 2;  // this button is never among the first two of the second row
  const auto& clips = row == 1 ? (isTopInfoVisible_ ? FirstRowShowClips : FirstRowHideClips)
                               : (isTopInfoVisible_ ? SecondRowShowClips : SecondRowHideClips);
  // Counts places, not buttons: it moves on only for a button that is shown. It picks the clip
  // from 0 and the position from 1, so the first visible button gets clip 0 and position 1.
  int taken = 0;
  for (size_t i = 0; i < icons.size(); ++i) {
    const Ref<FunctionIcon>& icon = icons[i];
    // A button skipped here or for want of a position keeps its state, while one that fails the
    // conditions below is switched off.
    if (!icon || GameInfoManager::IsFunctionOpenCfg(icon->node->name)) continue;
    // With one button shown before it, the count goes from 1 to 2 and this button gets position 3.
    // The count stays raised for the following buttons even if this one turns out hidden.
    if (row == 2 && i == recharge) taken = std::max(taken, 2);
    Vec3 place;
    if (!ConfigManager::Get<TopIconCfgLoader>()->GetPosition(row, taken + 1, place)) continue;
    const std::string& name = icon->node->name;
    const bool isSure = icon->showType == AlwaysShow || (icon->showType != AlwaysHide && IsFunctionOpen(name));
    // in the second row, buttons that are always shown have no condition
    const bool isAsked = row == 1 || icon->showType != AlwaysShow;
    if (!isSure || (isAsked && !IsThere(name))) {
      icon->node->SetActive(false);
      continue;
    }
    // These buttons ignore folding: they are placed directly and never animated here.
    if (icon->showType == AlwaysShow) {
      icon->node->SetActive(true);
      icon->PlaceAt(place);
    } else {
      // A button that folds leaves from where it stands, which may differ from the place just
      // worked out for it.
      const Vec3 from = isTopInfoVisible_ ? place : icon->node->LocalPosition();
      UpdateFunctionIconState(
          icon, ClipFor(clips, taken, isTopInfoVisible_, &from), place, is_forbid_animation, {}, false);
    }
    ++taken;
  }
}

void CityFunctionIconUIPanel::UpdateFunctionIconState(const Ref<FunctionIcon>& icon, const Ref<AnimationClip>& clip,
    Vec3 place, bool is_forbid_animation, Callback<void()> onAnimFinish, bool activity) {
  const bool active = isTopInfoVisible_, isReview = GameInfoManager::IsVerifyClient();
  if (icon->showType == AlwaysHide) return icon->node->SetActive(false);
  // With "activity" set, as the third row does, buttons animate even when animation is forbidden,
  // and "place" isn't used.
  const bool isAtOnce = is_forbid_animation && !activity;
  if (icon->StaysFolded() || (isAtOnce && active)) {
    icon->node->SetActive(!isReview);
    if (!activity) icon->PlaceAt(place);
  } else if (isAtOnce || (active && isReview) || (!active && !activity && !icon->node->IsActive())) {
    // This also catches a button of the first two rows that is already hidden when they fold.
    // Playing its clip would switch it on first, so it would flash up before leaving.
    icon->node->SetActive(false);
  } else {
    icon->node->SetActive(true);
    const Callback<void()> hide{icon.get(), [icon = icon.get()] { icon->node->SetActive(false); }};
    // A folding button is switched off after its clip unless the caller brings its own ending. The
    // third row does, so its folded buttons stay active, and LayOutThirdRow, which collects only
    // active children, finds them again.
    icon->PlayAnmation(clip, active || onAnimFinish ? onAnimFinish : hide);
  }
}

// Shows and hides the timed buttons of the content area. The last four visible ones always stay.
void CityFunctionIconUIPanel::LayOutThirdRow(bool is_forbid_animation) {
  constexpr int standing = 4;
  Refs<Node> shown;
  for (auto& child : ui.content->node->Children())
    if (child->IsActiveSelf()) shown.push_back(child);
  // Counts from the last child backwards, so the standing ones get negative slots. With six
  // visible children, the last four get -4 to -1, the second gets 0 and the first 1, which are
  // also their clip numbers.
  for (int i = int(shown.size()) - 1, slot = -standing; i >= 0; --i, ++slot) {
    const Ref<Node> child = shown[size_t(i)];
    Ref<FunctionIcon> icon = child->Get<FunctionIcon>();
    if (!icon) continue;
    const bool stands = slot < 0, isSeen = stands || isTopInfoVisible_;
    const Ref<LayoutElement> element = child->GetOrAdd<LayoutElement>();
    // The button rejoins the layout before its clip starts; the callback below takes it out again
    // after folding.
    element->ignored = false;
    if (Ref<TriggerListener> button = child->GetBelow<TriggerListener>()) button->interactable = isSeen;
    child->GetOrAdd<CanvasGroup>()->opacity = isSeen ? 1.0f : 0.0f;
    // Folded buttons stay active, so they must also stop taking taps.
    child->GetOrAdd<CanvasGroup>()->hit = isSeen;
    if (stands) {  // it may have been hidden until another one ended
      icon->PlaceAt(child->LocalPosition());
      continue;
    }
    // The state is read when the clip ends, not when it starts: a button unfolded again in the
    // meantime stays in the layout.
    const Callback<void()> leave{
        element.get(), [this, element = element.get()] { element->ignored = !isTopInfoVisible_; }};
    UpdateFunctionIconState(icon,
        ClipFor(isTopInfoVisible_ ? thirdRowShowClips : thirdRowHideClips, slot, isTopInfoVisible_, nullptr), Vec3(0),
        is_forbid_animation, leave, true);
  }
}

bool CityFunctionIconUIPanel::IsBossMeant() const {
  // Without the target panel a boss doesn't count, even if the player's target still names one.
  if (!GetPanel("TargetInfoPanel")) return false;
  Ref<BaseEntity> entity = EntityManager::GetEntity(player_->Get(prop::Target));
  return entity && BaseEntityUtil::GetNpcScriptType(entity) == NPC_SCRIPT_TYPE::ATTACK_NPC_BOSS;
}

void CityFunctionIconUIPanel::HideTopButtons() {
  const WidgetOf<Node> buttons[] = {ui.Recharge, ui.FirstRecharge, ui.ZeroYuan, ui.FashionActive, ui.everyDay, ui.store,
      ui.BossHome, ui.OpenServerActivity, ui.activity, ui.tongxingzheng, ui.rune_treasure, ui.topShowTrans,
      ui.topHideTrans, ui.Transfer, ui.SevenDays, ui.Wedding, ui.Exchanges, ui.CloneEvent, ui.LocalActivityLimiteBtn};
  for (const WidgetOf<Node>& button : buttons) {
    // Tested before the button is switched off, as only those that were active are to come back.
    // Only buttons below the content are remembered; SwitchHideTopButton has other ways to bring
    // back the rest.
    if (button && button->IsActiveSelf() && button->IsBelow(ui.content->node)) hiddenButtons_.push_back(button);
    SetActive(button, false);
  }
}
