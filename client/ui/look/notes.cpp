#include "ui/look/notes.h"

#include "ui/lists/loop_scroll_view.h"

REGISTER(TextGround);
REGISTER(EmptyListNote);

void TextGround::Build(GraphicMesh& mesh) {
  if (!text_) {
    for (int i = 0; i < node->ChildCount() && !text_; ++i) text_ = node->Child(i)->Get<Text>();
    if (text_) text_->marked.Add({this, &TextGround::MarkChanged});
  }
  if (!text_ || !text_->text->empty()) Image::Build(mesh);
}

void EmptyListNote::Show(bool shown) {
  if (Ref<Text> text = node->Get<Text>()) text->SetEnabled(shown);
}

void EmptyListNote::OnLateUpdate() {
  Ref<Node> above = node->Parent();
  Ref<LoopScrollView> list = above ? above->Get<LoopScrollView>() : nullptr;
  Show(list && list->totalCount == 0);
}
