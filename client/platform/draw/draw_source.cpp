/*
 * Lets a camera gather the items of the running sources on layers it sees. A destroyed source
 * leaves a null, so the places of the others hold until CollectAll closes the gaps.
 */
#include "platform/draw/draw_source.h"

static auto& sources = *new std::vector<DrawSource*>;  // in the order of creation; destroyed ones leave gaps
static size_t gaps = 0;

DrawSource::DrawSource() : place_(sources.size()) { sources.push_back(this); }
DrawSource::~DrawSource() {
  sources[place_] = nullptr;
  ++gaps;
}

void DrawSource::CollectAll(const Camera& camera, std::vector<DrawItem>& items) {
  if (gaps > sources.size() / 2) {
    std::erase(sources, nullptr);
    for (size_t i = 0; i < sources.size(); ++i) sources[i]->place_ = i;
    gaps = 0;
  }
  // Goes by index and reads the size each time, because a source created during Collect makes the
  // vector grow.
  for (size_t i = 0; i < sources.size(); ++i) {
    DrawSource* source = sources[i];
    if (source && source->IsRunning() && camera.cullingMask.Has(source->node->layer))
      Guarded([&] { source->Collect(camera, items); });
  }
}
