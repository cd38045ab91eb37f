#pragma once  // To show gems and their sockets: the cells of the gem panel, EquipInlayGemProp
#include "net/net_object.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

constexpr int vipGroove = 3;  // the last socket, which only VIPs have

std::string GemBonus(int64_t packed);  // the gem's bonus as a text

// A socket in the list of pieces. Attack gems are red, life gems are green.
struct EquipGemCellManifest {
  WIDGET(Rect, green_gem);
  WIDGET(Rect, red_gem);
  WIDGET(Rect, green_socket);
  WIDGET(Rect, red_socket);
};
class EquipGemCell : public CellOf<EquipGemCellManifest> {};

struct EquipInlayEquipCellManifest {
  WIDGET(TriggerListener, select);
  WIDGET(Text, name);
  WIDGET(SImage, equip_icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Rect, star);
  WIDGET(Text, JieNum);
  WIDGET(Rect, redPoint);
  WIDGET(LoopHorizontalScrollView, gemList, EquipGemCell);
};
class EquipInlayEquipCell : public CellOf<EquipInlayEquipCellManifest> {
 public:
  void ShowGems(Ref<NetObject> equip, bool isRed, bool isWeapon);

 private:
  void ShowGem(Ref<LoopViewPoolCell> view, int index);
  Ref<NetObject> equip_, source_;
  int gemCount_ = 0;
  bool isRed_ = false, hasVip_ = false;
};

struct EquipInlayGemCellManifest {
  WIDGET(Text, name);
  WIDGET(SImage, photo);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, amount);
  WIDGET(Text, prop);
};
class EquipInlayGemCell : public CellOf<EquipInlayGemCellManifest> {};

// One of the selected piece's four sockets: closed, empty, or with a gem.
class EquipInlayGemProp : public Component {
 public:
  FIELD(Ref<Node>, icon);
  FIELD(Ref<Node>, locked);
  FIELD(Ref<Node>, gemName);
  FIELD(Refs<Node>, props);  // each has a parent that is hidden with it
  FIELD(Ref<Node>, redPoint);
  FIELD(Ref<Node>, bg);                  // shown while the socket is open and empty
  FIELD(Ref<Node>, effect);
  FIELD(Ref<Node>, rise);

  void SetGemLock();
  void SetGemUnLock();
  void SetGemProp(int gem);
  void SetGemRise() { SetActive(rise, true); }
  void SetGemUnRise() { SetActive(rise, false); }
  void SetRedPoint(bool on) { SetActive(redPoint, on); }
  void SetUIEffect();  // lasting

 private:
  // The gem's name without its level, as in "Ember Stone level 2". The text from the first sign of "level" on is cut
  // off, because the colour shows the level.
  static std::string NameBeforeLevel(int gem);
  Ref<Node> Ring() const { return node->FindBelow("rotation"); }
  static void Show(std::initializer_list<Ref<Node>> shown, std::initializer_list<Ref<Node>> hidden);
  void HideProps();
};
