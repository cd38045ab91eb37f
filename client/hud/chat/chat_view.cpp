/*
 * Resume only sets the range and the loading state; late updates then call AddOlder until it
 * returns false, and the finished list is shown.
 */
#include "hud/chat/chat_view.h"

#include "platform/widgets/layout_groups.h"
#include "ui/widgets/shortcuts.h"

REGISTER(ChatView);

void ChatView::Resume(int count) {
  if (rect && rect->content && !rect->content->node->Get<LayoutPart>()) {  // the sheet has no layout for the lines
    rect->content->node->Add<VerticalLayout>()->controlHeight = true;
    rect->content->node->Add<SizeFitter>()->height = FitTo::Preferred;
  }
  MessageControl::Resume(0);
  totalcount = itemIndexStart = itemIndexEnd = count;
  ShowLoading(count > 0);
}
void ChatView::ShowLoading(bool loads) {
  isLoading_ = loads;
  SetActive(loadingContent, loads);
  if (rect) SetActive(rect->content, !loads);
}
void ChatView::OnLateUpdate() {
  ChatControl::OnLateUpdate();
  if (!isLoading_ || AddOlder()) return;
  ShowLoading(false);
  if (!rect || !rect->content) return;
  // The content needs its final height before ToEnd; otherwise the end would be that of the old
  // layout.
  Layouts::Now(rect->content->node);
  ToEnd();
}
