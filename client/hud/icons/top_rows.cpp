// The upper rows of the icon bar: whoever is there takes the next place of its row, so that no gap is left.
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

namespace {
// From one place to another, in a moment; "face" is what stands on a button.
Ref<AnimationClip> MakeClip(const std::string& name, std::vector<Vec3> positions, Vec3 from, Vec3 to) {
  Ref<AnimationClip> clip = New<AnimationClip>();
  clip->name = name;
  clip->length = 0.16f;
  if (!positions.empty()) clip->tracks.push_back({.bone = "", .positions = std::move(positions)});
  clip->tracks.push_back({.bone = "face", .scales = {from, to}});
  return clip;
}
constexpr Vec3 small(0.6f, 0.6f, 1), whole(1, 1, 1), away(70, 0, 0);
Ref<AnimationClip> ShowClip(Vec3 place) {
  return MakeClip("show", {place + away, place + away * 0.2f, place}, small, whole);
}
Ref<AnimationClip> HideClip(Vec3 place) {
  return MakeClip("hide", {place, place + away * 0.2f, place + away}, whole, small);
}
}  // namespace

bool CityFunctionIconUIPanel::IsInSecondRow(const std::string& button) const {
  return std::ranges::any_of(SecondRowButtons, [&](auto& icon) { return icon && icon->node->name == button; });
}

void CityFunctionIconUIPanel::SwitchHideTopButton(QuickVarList& args) {
  if (args.Count() == 0) return SwitchHideTopButton(m_isTopInfoVisible, true);
  const auto [isShown, isAtOnce] = ArgumentsAs<bool, bool>(args);
  SwitchHideTopButton(isShown, isAtOnce);
}

void CityFunctionIconUIPanel::SwitchHideTopButton(bool active, bool is_forbid_animation) {
  if (CrossManager::isCross()) return;
  m_isTopInfoVisible = active;
  SetActive({node, "top_icon/Switch_show"}, !active);
  SetActive({node, "top_icon/Switch_hide"}, active);
  if (!IsFBScene()) {
    SetActive(ui.topShowTrans, true);
    SetActive(ui.topHideTrans, true);
  }
  LayOutRows(is_forbid_animation);
  LayOutThirdRow();
  HideOrShowFunctionHint(!m_isDownInfoVisible);
  if (!active && IsPlaceTaken()) SetTopButtons(false);
}

void CityFunctionIconUIPanel::HideTopFunctionIcon() {
  SwitchHideTopButton(false, false);
  SetTopButtons(false);
  SetContentState(false);
}

// The bosses have the first place once they are open to the player. In the menu, and where there is little room, all
// others follow in one order, those first that stay while it is folded; otherwise there are two rows beside the bosses.
void CityFunctionIconUIPanel::LayOutRows(bool is_forbid_animation) {
  constexpr Vec2 m_vecL(-915, -535), m_vecR(-800, -535);
  const bool hasBosses = IsFunctionOpen(ui.BossHome->node->name), isMenu = m_isDownInfoVisible || IsNarrow();
  if (hasBosses) SetActive(ui.BossHome, true);
  for (const Ref<Rect>& row : {m_firstRow, m_secondRow})
    row->SetAnchoredPosition(hasBosses || isMenu ? m_vecL : m_vecR);
  if (!isMenu) {
    LayOutRow(FirstRowButtons, 1, 0, is_forbid_animation);
    LayOutRow(SecondRowButtons, 2, 0, is_forbid_animation);
    KeepPlacesFree(0);
    return PlaceContent({227, 417, 1160, 230}, 1);
  }
  std::vector<Ref<FunctionIcon>> all = FirstRowButtons;
  all.insert(all.end(), SecondRowButtons.begin(), SecondRowButtons.end());
  std::ranges::stable_partition(all, [](auto& icon) { return icon && icon->StaysFolded(); });
  const auto ofFirstWeeks = ui.OpenServerActivity->node->Get<FunctionIcon>();
  std::ranges::stable_partition(all, [&](auto& icon) { return icon != ofFirstWeeks; });
  PlaceBelow(LayOutRow(all, menuRow, hasBosses, is_forbid_animation));
}

// How many places are taken then.
int CityFunctionIconUIPanel::LayOutRow(
    const std::vector<Ref<FunctionIcon>>& icons, int row, int taken, bool is_forbid_animation) {
  constexpr size_t recharge = 2;  // never among the first two of the second row
  for (size_t i = 0; i < icons.size(); ++i) {
    const Ref<FunctionIcon>& icon = icons[i];
    if (!icon || GameInfoManager::IsFunctionOpenCfg(icon->node->name)) continue;
    if (row == 2 && i == recharge) taken = std::max(taken, 2);
    Vec3 place;
    if (!GetPlace(row, taken + 1, place)) continue;
    if (!HasPlaceInRow(*icon)) {
      icon->node->SetActive(false);
      continue;
    }
    UpdateFunctionIconState(icon, place, is_forbid_animation);
    ++taken;
  }
  return taken;
}

// In the menu others have some of the places: the next function to come, while it is folded, and his VIP level, which
// follows the rest until there is much of it.
constexpr int ofVip = 11;
bool CityFunctionIconUIPanel::GetPlace(int row, int number, Vec3& place) const {
  constexpr int besideTheNext[] = {0, 1, 2, 4, 5, 8};  // for as many as ever stay folded
  if (row == menuRow && !m_isDownInfoVisible && number < int(std::size(besideTheNext))) number = besideTheNext[number];
  else if (row == menuRow && number >= ofVip && ui.vip && ui.vip->node->IsActiveSelf()) ++number;
  return ConfigManager::Get<TopIconCfgLoader>()->GetPosition(row, number, place);
}
void CityFunctionIconUIPanel::PlaceInMenu(const Ref<Rect>& button, Vec3 place) {
  if (button) button->node->SetLocalPosition(button->node->Parent()->ToLocal(m_firstRow->node->ToWorld(place)));
}

// How many buttons stand in the last row of the menu, that of the place of this number; 0: it is full.
int CityFunctionIconUIPanel::InLastRow(int taken, int columns) const {
  Vec3 last, before;
  int count = 0;
  if (!GetPlace(menuRow, taken, last)) return 0;
  while (GetPlace(menuRow, taken - count, before) && before.y == last.y) ++count;
  return count % columns;
}

// The rest of the menu follows without a gap: a newcomer's gift, his VIP level, what the calendar brings, the player's
// functions.
void CityFunctionIconUIPanel::PlaceBelow(int taken) {
  constexpr float belowTheMap = 380, pitch = 108, edge = 20;
  constexpr int columns = 7;
  Vec3 place;
  if (GetPlace(menuRow, taken + 1, place)) PlaceInMenu(ui.vip_give, place);
  const bool hasGift =
      std::ranges::any_of(ui.vip_give->node->Children(), [](const Ref<Node>& card) { return card->IsActiveSelf(); });
  if (ConfigManager::Get<TopIconCfgLoader>()->GetPosition(menuRow, std::min(taken + hasGift + 1, ofVip), place))
    PlaceInMenu(ui.vip, place);
  GetPlace(menuRow, taken + hasGift, place);
  float top = std::max(belowTheMap, pitch / 2 - m_firstRow->AnchoredPosition().y - place.y);

  const Ref<Rect> functions = GetTargetComponent<Rect>("right_icon");
  const int timed = int(std::ranges::count_if(ui.content->node->Children(),
      [](const Ref<Node>& child) { return child->IsActiveSelf() && child->Get<FunctionIcon>(); }));
  if (timed > 0) {
    const float room = node->GetRect()->Height() - edge - functions->Height() - top;
    int needed = (timed + columns - 1) / columns, beside = top > belowTheMap ? InLastRow(taken + hasGift, columns) : 0;
    if ((beside + timed + columns - 1) / columns > needed && needed <= int(room / pitch)) beside = 0;  // saves no row
    if (beside > 0) {  // it begins there
      top -= pitch;
      needed = (beside + timed + columns - 1) / columns;
    }
    KeepPlacesFree(beside);
    const int rows = std::clamp(int((room + (beside > 0 ? pitch : 0)) / pitch), 1, needed);
    const float height = float(rows) * pitch;
    constexpr float dots = 10;  // reach beyond the icons
    PlaceContent({112, top - dots, 812, height + dots}, 0);
    top += height;
  }
  functions->SetAnchoredPosition({functions->AnchoredPosition().x, -top});
}

// The first ones in the rows of what the calendar brings, which others have taken.
void CityFunctionIconUIPanel::KeepPlacesFree(int count) {
  constexpr int most = 6;  // nodes without a button, before all others
  for (int i = 0; i < most; ++i) ui.content->node->Child(i)->SetActive(i < count);
}

// From the right, from above.
void CityFunctionIconUIPanel::PlaceContent(Box2 area, float align) {
  const Ref<Rect> window = ui.content->node->Parent()->GetRect();
  window->SetAnchoredPosition({-area.x, -area.y});
  window->SetSize({area.width, area.height});
  ui.content->node->Get<GridLayout>()->align = Vec2(align, 1);
}

bool CityFunctionIconUIPanel::HasPlaceInRow(const FunctionIcon& icon) const {
  const std::string& name = icon.node->name;
  if (name == "kaifuhuodong" && !OpenServerActivityBtnActive()) return false;
  if (icon.showType == FunctionIconShowType::AlwaysShow) return true;
  if (icon.showType == FunctionIconShowType::AlwaysHide || !IsFunctionOpen(name)) return false;
  if (name == "emperorship_open") return Relics::Of(m_player)[0].active == 0;
  if (name == "Transfer") return m_player->Get(prop::IsTransfer) >= 1;
  if (name == "ZeroYuan") return NewActivityManage::IsActivityOpen(ZeroYuanGift);
  if (name == "FashionActive") return NewActivityManage::ShowActPosBtn(ActivityPos::FashionActive);
  return true;
}

void CityFunctionIconUIPanel::UpdateFunctionIconState(
    const Ref<FunctionIcon>& icon, Vec3 place, bool is_forbid_animation) {
  using enum FunctionIconShowType;
  const bool isUnfolded = m_isTopInfoVisible, isReview = GameInfoManager::IsVerifyClient();
  const Callback<void()> hide{icon.get(), [icon = icon.get()] { icon->node->SetActive(false); }};
  if (icon->StaysFolded() || (is_forbid_animation && isUnfolded)) {
    icon->node->SetActive(icon->showType == AlwaysShow || !isReview);
    icon->PlaceAt(place);
  } else if (isUnfolded) {
    icon->node->SetActive(!isReview);
    if (!isReview) icon->PlayAnmation(ShowClip(place), {});
  } else if (is_forbid_animation || !icon->node->IsActive()) {
    icon->node->SetActive(false);
  } else {
    icon->PlayAnmation(HideClip(icon->node->LocalPosition()), hide);  // the menu has other places
  }
}

// The timed buttons in the content area. The last four of those that are there neither come nor go.
void CityFunctionIconUIPanel::LayOutThirdRow() {
  constexpr int standing = 4;
  std::vector<Ref<Node>> shown;
  for (auto& child : ui.content->node->Children())
    if (child->IsActiveSelf()) shown.push_back(child);
  for (int i = int(shown.size()) - 1 - standing; i >= 0; --i) {
    const Ref<Node> child = shown[size_t(i)];
    Ref<FunctionIcon> icon = child->Get<FunctionIcon>();
    if (!icon) continue;
    const Ref<LayoutElement> element = child->GetOrAdd<LayoutElement>();
    element->ignored = false;
    if (Ref<TriggerListener> button = child->Get<TriggerListener>()) button->interactable = m_isTopInfoVisible;
    child->GetOrAdd<CanvasGroup>()->opacity = m_isTopInfoVisible ? 1.0f : 0.0f;
    child->GetOrAdd<CanvasGroup>()->hit = m_isTopInfoVisible;
    const Callback<void()> leave{element.get(), [element = element.get()] { element->ignored = true; }};
    icon->PlayAnmation(MakeClip(m_isTopInfoVisible ? "show" : "hide", {}, m_isTopInfoVisible ? small : whole,
                           m_isTopInfoVisible ? whole : small),
        m_isTopInfoVisible ? Callback<void()>() : leave);
  }
}

// In an instance by what belongs to it; by the health of a boss that is meant.
bool CityFunctionIconUIPanel::IsPlaceTaken() const {
  if (IsFBScene() && !m_isDownInfoVisible) return true;
  if (!GetPanel("TargetInfoPanel")) return false;
  Ref<BaseEntity> entity = EntityManager::GetEntity(m_player->Get(prop::Target));
  return entity && BaseEntityUtil::GetNpcScriptType(entity) == NPC_SCRIPT_TYPE::ATTACK_NPC_BOSS;
}

// Those that give way; what comes with the calendar is only seen while all are unfolded.
void CityFunctionIconUIPanel::SetTopButtons(bool active) {
  for (auto& button : {ui.Recharge, ui.FirstRecharge, ui.ZeroYuan, ui.FashionActive, ui.everyDay, ui.store,
           ui.OpenServerActivity, ui.activity, ui.rune_treasure, ui.Transfer, ui.SevenDays, ui.Wedding, ui.Exchanges,
           ui.CloneEvent, ui.BossHome, ui.topShowTrans, ui.topHideTrans})
    SetActive(button, active);
}
