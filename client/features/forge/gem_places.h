#pragma once  // What the screen for gems is made of: its cells, and a place for a gem on the chosen piece
#include "net/net_object.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

constexpr int vipGroove = 3;  // behind those that everybody has

std::string GemBonus(int64_t packed);  // as players read it

// A place for a gem, as the list shows it: attack gems are red, those for life green.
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

// One of the four places for gems on the chosen piece: closed, open, or with a gem in it.
class EquipInlayGemProp : public Component {
 public:
  FIELD(Ref<Node>, icon);
  FIELD(Ref<Node>, locked);
  FIELD(Ref<Node>, gemName);
  FIELD(Refs<Node>, props);  // each in a node that goes with it
  FIELD(Ref<Node>, redPoint);
  FIELD(Ref<Node>, bg);                  // of an open, empty place
  FIELD(Ref<Node>, effect);
  FIELD(Ref<Node>, rise);

  void SetGemLock();
  void VipGemLock();
  void SetGemUnLock();
  void SetGemProp(int gem);
  void SetGemRise() { SetActive(rise, true); }
  void SetGemUnRise() { SetActive(rise, false); }
  void SetRedPoint(bool on) { SetActive(redPoint, on); }
  void SetUIEffect();  // lasting

 private:
  // "Ember Stone level 2" has its level in the colour: what comes behind the first sign of "level" is cut off.
  static std::string NameBeforeLevel(int gem);
  Ref<Node> Ring() const { return node->FindBelow("rotation"); }
  static void Show(std::initializer_list<Ref<Node>> shown, std::initializer_list<Ref<Node>> hidden);
  void HideProps();
};
