/*
 * Holds what the panels for pictures share: reading which pieces are in a picture, drawing it,
 * writing its bonus as text, and offering actions for a piece. The pieces of a picture are a bit
 * mask in which piece n is bit n - 1, and both the drawing and IsInPicture get it from PiecesIn.
 * The actions only send requests; nothing here changes the mask or the box itself.
 */
#include "features/pictures/pictures.h"

#include "net/network_manager.h"
#include "records/pictures.h"
#include "records/recipes.h"
#include "records/things.h"
#include "tables/property_texts.h"
#include "tables/recipes.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"

int PiecesIn(int page) { return Pictures::Find(MainPlayer(), page)->pieces; }
bool IsInPicture(const ItemMainCfg& piece) {
  // The argument is page * 1000 + piece: 12003 is piece 3 of page 12 and is tested as bit 2. A
  // remainder of 0 names no piece and must be ruled out first, or the shift would be by -1.
  const int place = ParseInt(piece.CustomArgs);
  return place % 1000 > 0 && (PiecesIn(place / 1000) >> (place % 1000 - 1) & 1);
}

void ShowPicture(const Ref<SImage>& print, const Ref<Rect>& pieces, int page) {
  // The photos repeat every ten pages and count from 1 to 10: page 13 uses number 3, and page 20
  // uses 10 instead of 0.
  const int number = page % 10 ? page % 10 : 10, inIt = PiecesIn(page);
  SetPhoto(print, Format("qmsht_tu_{0:D3}", {number}));
  auto& places = pieces->node->Children();
  for (size_t i = 0; i < places.size(); ++i) {
    const bool isThere = inIt >> i & 1;
    SetActive(places[i], isThere);
    if (isThere) SetPhoto(places[i], Format("debris_tu{0}_{1:D3}", {number, int(i) + 1}));
  }
}
std::string GainsAsText(const std::vector<int64_t>& packed) {
  std::string lines;
  // Properties without a name are left out. Line breaks stand only between lines, because
  // QmshExaminePanel splits the text at them and would get an empty entry from one at the end.
  for (auto [property, amount] : GameItemUtil::GetDicTotalFromPropList(packed))
    if (auto name = GameItemUtil::GetPropertyLanguageByType(property))
      lines += (lines.empty() ? "" : "\n") + *name + ":" + GameItemUtil::GetPropValueContent(property, amount, 1);
  return lines;
}

void ShowInColour(int colour, std::initializer_list<Ref<Image>> grounds, std::initializer_list<Ref<SImage>> ends) {
  Color tint;
  Parse(GameItemUtil::GetLanguage("color_" + std::to_string(colour)), tint);
  for (auto& ground : grounds)
    if (ground) ground->color = tint;
  for (auto& end : ends) SetPhoto(end, "task_section_roller_00" + std::to_string(colour));
}

static Ref<NetObject> InBox(int item) {
  Ref<NetView> box = NetObjectManager::GetView(VIEW_ID_QMSHT_BOX);
  return box ? box->GetViewObjectByID(item) : nullptr;
}
void PutIn(int piece) {
  if (Ref<NetObject> thing = InBox(piece)) Send(SetPicturePiece{int(VIEW_ID_QMSHT_BOX), thing});
}

void SalvageDouble(const Ref<NetObject>& piece) { Send(SalvageThings{.bag = VIEW_ID_QMSHT_BOX, .things = {piece}}); }

void ShowPieceTips(const ItemMainCfg& piece, const Ref<Object>& panel, const Ref<NetObject>& stack) {
  // Without `stack` the box is searched again at each call, as it may have changed between opening
  // the tips and the tap. `piece` is captured by reference, so the row must outlive the tips.
  const auto meant = [&piece, stack] { return stack ? stack : InBox(piece.ID); };
  TipsUtil::Buttons buttons;
  TipsUtil::Actions actions;
  // Adds to both lists at once, so that a button and its action have the same index.
  auto offer = [&](BUTTON_CONTENT button, auto action) {
    buttons.push_back(button);
    actions.push_back({panel.get(), action});
  };
  if (meant()) {
    if (piece.IsUse == 1)
      offer(BUTTON_CONTENT::Use, [&piece, meant] {
        // Checked at the tap and not when the button is offered, since the picture may have been
        // filled in between. Resolve does the opposite check and salvages only doubles.
        if (IsInPicture(piece)) return GameItemUtil::ShowSystemMessageByLanguage("text_use_qmsht");
        if (Ref<NetObject> thing = meant()) Send(SetPicturePiece{int(VIEW_ID_QMSHT_BOX), thing});
      });
    if (!piece.DecomposeItems.empty())
      offer(BUTTON_CONTENT::Resolve, [&piece, meant] {
        if (!IsInPicture(piece)) return GameItemUtil::ShowSystemMessageByLanguage("text_dec_qmsht");
        if (Ref<NetObject> thing = meant()) SalvageDouble(thing);
      });
  } else if (!IsInPicture(piece)) {
    // Offered only if the box has no such piece and the picture lacks it. If no recipe yields the
    // piece, the tap does nothing.
    offer(BUTTON_CONTENT::Compound, [&piece] {
      if (auto recipe = ConfigManager::Get<CompsiteItemCfgLoader>()->GetCfgByGetItem(piece.ID))
        Send(MakeGem{recipe->FunctionID, recipe->List});
    });
  }
  if (stack) TipsUtil::ShowTipsByButtons(stack, buttons, actions);
  else TipsUtil::ShowTipsByButtons(piece.ID, buttons, actions);
}
